#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/DateTime.h"
#include "engine/scene/Component.h"
#include "game/data/Enums.h"

class CanvasGroup;
class DivisionHeader;
class DivisionPoints;
class RaceCards;
class ShowRaceScreen;
class SpecialRaceBanner;
struct DivisionChange;
struct LocalTimes;
struct MVRace;

// The screen with the player's races. It keeps its list fresh, and makes way for the race that is opened.
class MVRaceList : public Component {
public:
    static inline Ref<MVRaceList> instance;
    static inline std::string showRaceIDOnEnable; // opened when the screen next opens
    static inline int showRaceScreenOnEnable = 0; // and at which of its pages
    // Of the track of the race that was opened last.
    static inline GameVehicleTag currentRaceTag = GameVehicleTag::Unknown;

    // The player's own times, kept on the device; none until there are some.
    static inline Ptr<LocalTimes> localTimes;
    static void AddLocalTime(const std::string& raceID, const std::string& carID, float raceTime);
    static void SaveLocalTimes();
    static void LoadLocaltimes();
    // Drops those of races that are no longer listed, and of scripted ones.
    static void MatchLocalTimes();

    bool inCommercial = false; // coming back from a video is no reason to leave the race

    // False when the race cannot be shown now.
    bool ShowRace(const std::string& raceID, bool instant, bool isRaceClosed, int page = 0);
    void CollectReward(const std::string& raceID);
    void DeleteRace(const std::string& raceID);
    void MoveOutRaceScreen();
    void IncrementRacesCollectedInARow();
    // The order of the cars to choose from, kept from visit to visit.
    static void SaveSorting(int sorting);

    // Fetches the list, unless that is under way.
    void CheckForUpdates();
    void ForceSetupCanvas() { SetUpCanvas(); }
    // It is played when the player comes back from the race's screen, or has closed what was won.
    void AddToDivisionAdd(const DivisionChange& change);
    bool IsThereADivisionChange() const;

    void Bttn_GoToScanner();
    void Bttn_RankInfo();

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void Reopen(const std::string& raceID, int page);
    void RequestList();
    void OnUpdateRaceList();
    void OnError();
    void StartWatch();
    void OnPauseReturn(double absence);
    void OnReconnect();
    bool HasNewlyEnded(const MVRace& race) const;
    Routine WaitForMessageIE(double absence);
    void RequestWhenConnected(float leastWait);
    Routine WaitForConnectionIE(float leastWait);

    void OnRacesLoaded();
    Routine ShowDivisionChangeIE();

    void SetUpCanvas();
    void UpdateMyRank();
    void ShowHints();
    Routine ShowHintsIE();

    Routine OpenRaceIE(Ptr<MVRace> race, bool instant, bool isRaceClosed, int page);
    void MoveInRaceScreen(bool instant);
    void OnListIsBack();

    Ref<CanvasGroup> canvasGroup; // of all that makes way for a race
    Ref<RaceCards> cards;
    Ref<SpecialRaceBanner> banner;
    Ref<ShowRaceScreen> raceScreen;
    Ref<Object> loadingObj, onboardingRT, directionalLight;
    Ref<DivisionHeader> header;
    Ref<DivisionPoints> points;

    Latest listRequest;
    RoutineHandle connectionWait, messageWait, hints, opening;
    bool isRequestOut = false, shouldCheckForUpdate = false, _isShowingRace = false;
    double lastUpdate = 0;
    std::optional<DateTime> lastAnswer;
    std::optional<double> lastPauseReturn; // real time
    int _racesCollectedInARow = 0;

    SCENE_FIELDS(canvasGroup, cards, banner, raceScreen, loadingObj, onboardingRT, directionalLight, header,
                 points)
    SCENE_OPERATIONS(Bttn_GoToScanner, Bttn_RankInfo)
};
