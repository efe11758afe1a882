#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"

class DizivUzerCarScreen;
class DizivUzerController;
class Image;
class MVButton;
class ScrewedLinesAnimated;
class ShowRaceFinish;
class ShowRaceOpponent;
class ShowRaceTimes;
class StatSliders;
class Speedometer;
class Text;
struct GenericReward;
struct MVRace;

// The race scene's screens, from the start screen to the results.
class DizivUzerUI : public Component {
public:
    Ref<DizivUzerController> dizivUzerController;
    Ref<ShowRaceOpponent> showRaceStart;
    Ref<ShowRaceFinish> showRaceFinish;
    Ref<ScrewedLinesAnimated> specialRaceScrewedLinesAnimated; // tells the number of laps
    Ref<Object> loadingObj;                                    // until there is a ghost
    Ref<StatSliders> statSliders;
    float topSpeedMultiplier = 3.6f; // from the car's speed to the one that is shown

    // A way out is refused otherwise, and so is a second tap on it.
    static bool CanLoadScene();

    void ShowRaceStartScreen();
    // From the first touch on.
    void ShowIngameRace(bool isTestDrive);
    // A moment after the finish.
    void ShowEndRace();
    // What comes of the result, at any time after the finish. Times that lack the run say so.
    void SetRaceTimes(const Ptr<MVRace>& race, bool holdsRun);
    // Until there is a connection to send the run by.
    void ShowTimesMeanwhile(const Ptr<MVRace>& race);
    void SetQuickRaceReward(const GenericReward& reward);
    bool IsCarShown() const; // after the times

    // The laps and times above the race slide in, or are gone at once.
    void SetIngameHeader(bool set);
    void EnableSpeedoMeter();
    void DisableSpeedoMeter();
    void SetCountdownText(const std::string& text);
    void HideCountdownText();

    void UpdateRoundText(int round, int amountOfRounds);
    void SetRaceTime(const std::string& text);
    void SetCurrentWinnerPlayerName(const std::string& name);
    void SetCurrentWinnerTime(const std::string& text);

    void Bttn_Pause();
    void Bttn_Unpause();
    void Bttn_LeaveRace();
    // On to the next result screen, and out of the race after the last.
    void Bttn_Back();
    void Bttn_GoToUpgrade();

    void OnCreated() override;
    void OnDestroyed() override;
    void OnFocus(bool hasFocus) override { PauseIfAway(!hasFocus); }
    void OnPaused(bool isPaused) override { PauseIfAway(isPaused); }

private:
    void TellNotSent(const char* key);
    void ShowTip();
    void ShowRaceName();
    void ShowTestDriveButtons(bool isTestDrive);
    void HideRaceStatScreen();
    void SetBackground(bool set);
    void SetBackgroundInstant(bool set);
    static void SetTextlist(const std::vector<Ref<Text>>& list, const std::string& text);

    void PauseIfAway(bool isAway);
    void ForbidRestart();
    Routine UpdateRestartRaceText();

    void ShowFinishList();
    void ShowCarScreen();
    void ShowReward(const GenericReward& reward);
    void GoToUpgrade();
    bool CanPressButtons() const;

    static inline int tipText = 0; // another one for each race

    bool canPressButtons = true;
    Ptr<GenericReward> quickRaceReward;
    Ref<Object> _customToolsObj; // its card
    RoutineHandle restartTextRoutine;

    Ref<Speedometer> speedometer;
    Ref<ShowRaceTimes> showRaceTimes;
    Ref<DizivUzerCarScreen> dizivUzerOver;
    Ref<Object> startPracticeObj, startRaceObj, ingameObj, endObj, pauseMenuObj, pauseMenuBttn;
    Ref<Object> restartButton, changeLevelButtons, testQuitBttn; // of test drives
    Ref<Object> ingameParent, notSentObj;
    Ref<MVButton> _restartRaceBttn;
    Ref<Text> countdownText, playerCurrentTime_text, onlineName_text, _restartRaceText, notSent_text;
    std::vector<Ref<Text>> roundAmount_texts, onlineTime_texts, tipTextList, raceName_texts;
    Ref<Image> _backgroundImage;
    AssetPtr<Template> rewardTemplate;

    SCENE_FIELDS(dizivUzerController, showRaceStart, showRaceFinish, showRaceTimes, dizivUzerOver,
                 specialRaceScrewedLinesAnimated, loadingObj, speedometer, startPracticeObj, startRaceObj,
                 ingameObj, endObj, pauseMenuObj, pauseMenuBttn, restartButton, changeLevelButtons,
                 testQuitBttn, statSliders, ingameParent, notSentObj, notSent_text, _restartRaceBttn,
                 countdownText, playerCurrentTime_text, onlineName_text, _restartRaceText, roundAmount_texts,
                 onlineTime_texts, tipTextList, raceName_texts, _backgroundImage, rewardTemplate)
    SCENE_OPERATIONS(Bttn_Pause, Bttn_Unpause, Bttn_LeaveRace, Bttn_Back, Bttn_GoToUpgrade)
};
