#pragma once
#include "engine/scene/Object.h"

class DizivUzerCarScreen;
class DizivUzerController;
class Image;
class IntroCamera;
class ScrewedLinesAnimated;
class ShowRaceFinish;
class ShowRaceOpponent;
class Slider;
class Speedometer;
class Text;

// The race scene's screens, from the start screen to the results.
class DizivUzerUI : public Component {
public:
    Ref<DizivUzerController> dizivUzerController;
    Ref<ShowRaceOpponent> showRaceStart;
    Ref<ShowRaceFinish> showRaceFinish;
    Ref<ScrewedLinesAnimated> specialRaceScrewedLinesAnimated;      // tells the number of laps
    Ref<Object> loadingObj;                                         // until there is a ghost
    Ref<Slider> topSpeedSlider, handlingSlider, accelerationSlider; // for trying out stats
    float topSpeedMultiplier = 1; // from the car's speed to the one that is shown

    void ShowRaceStartScreen();
    // From the first touch on.
    void ShowIngameRace(bool isTestDrive);
    // A moment after the finish.
    void ShowEndRace();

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

private:
    void ShowTip();
    void ShowTestDriveButtons(bool isTestDrive);
    void HideRaceStatScreen();
    void ShowFinishList();
    void ShowCarScreen();
    void SetBackground(bool set);
    void SetBackgroundInstant(bool set);
    bool CanPause() const;
    static void SetTextlist(const std::vector<Ref<Text>>& list, const std::string& text);

    static inline int tipText = 0; // another one for each race

    bool canPressButtons = true;
    Ref<DizivUzerCarScreen> dizivUzerOver;
    Ref<Speedometer> speedometer;
    Ref<IntroCamera> introCamera;
    Ref<Object> startPracticeObj, startRaceObj, ingameObj, endObj, pauseMenuObj, pauseMenuBttn;
    Ref<Object> restartButton, changeLevelButtons, testQuitBttn; // of test drives
    Ref<Object> ingameParent;
    Ref<Text> countdownText, playerCurrentTime_text, onlineName_text;
    std::vector<Ref<Text>> roundAmount_texts, onlineTime_texts, tipTextList;
    Ref<Image> _backgroundImage;

    SCENE_FIELDS(dizivUzerController, showRaceStart, showRaceFinish, specialRaceScrewedLinesAnimated,
                 loadingObj, topSpeedSlider, handlingSlider, accelerationSlider, speedometer, introCamera,
                 startPracticeObj, startRaceObj, ingameObj, endObj, pauseMenuObj, pauseMenuBttn,
                 restartButton, changeLevelButtons, testQuitBttn, ingameParent, countdownText,
                 playerCurrentTime_text, onlineName_text, roundAmount_texts, onlineTime_texts, tipTextList,
                 _backgroundImage, dizivUzerOver)
    SCENE_OPERATIONS(Bttn_Pause, Bttn_Unpause, Bttn_LeaveRace, Bttn_Back, Bttn_GoToUpgrade)
};
