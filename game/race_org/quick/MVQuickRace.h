#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/files/Guid.h"
#include "engine/scene/Component.h"

class LobbyBackground;
class QuickRaceReward;
class Text;
class TimeUpdateUIText;
enum class QuickRaceError;
struct Car;
struct MVRace;

// The lobby's way into a race against one opponent, whom the backend chooses for the car in focus.
class MVQuickRace : public Component {
public:
    static inline Guid currentRequestId;  // the search that may still be answered; empty: none
    static inline double _lastSearch = 0; // real time

    Event<bool> onSearch; // it has begun or ended

    static void ShowQuickRaceError(QuickRaceError error);
    // Its run has reached the finish, or was given up.
    static void ForgetUnfinishedRace();

    // The day's rewards.
    void SetQuickRaceVisuals();
    void ShowQuickRaceButton(bool set);
    void SetCarOnCooldown(const Ptr<Car>& car);
    // From the press until the search is given up.
    bool IsLoading() const { return _isLoading; }

    void Bttn_QuickRace();
    void Bttn_CancelQuickRace();

    void OnStarted() override;

private:
    Ptr<Car> FocusedCar() const;
    Routine CheckForCooldownIE(std::string carID);
    void RemoveCooldown(const Ptr<Car>& car, bool byVideo);

    void StartSearch();
    void SetLoading(bool set);
    void ShowAsFound(bool isFound);
    // In real time, and only while the present search goes on.
    void ContinueIn(double seconds, std::function<void()> step);
    void SendRequest();
    void OnGetQuickRaceReturn(const Ptr<MVRace>& race, const std::string& carID, const Guid& requestID);
    void OnGetQuickRaceError(QuickRaceError error);
    void ShowOpponentFound();
    void StartRace(const Ptr<MVRace>& race, const std::string& carID);

    bool _isLoading = false;
    double _quickRaceLoadStart = 0; // real time
    std::vector<Ref<QuickRaceReward>> _rewards;
    RoutineHandle CheckForCooldown;

    float _blockWaitTime = 6; // between two requests
    Ref<LobbyBackground> lobbyBackground;
    Ref<Object> _quickRaceOverlay, _quickRaceLoading, _backObj, _tipObj, _loadingObj, _quickRaceBttnText;
    Ref<Text> _findingPlayerText, _quickRaceTipText;
    Ref<Object> _rewardParent, _rewardTemplate;
    Ref<TimeUpdateUIText> _timeLeftUpdateUI;

    SCENE_FIELDS(_blockWaitTime, lobbyBackground, _quickRaceOverlay, _quickRaceLoading, _backObj, _tipObj,
                 _loadingObj, _quickRaceBttnText, _findingPlayerText, _quickRaceTipText, _rewardParent,
                 _rewardTemplate, _timeLeftUpdateUI)
    SCENE_OPERATIONS(Bttn_QuickRace, Bttn_CancelQuickRace)
};
