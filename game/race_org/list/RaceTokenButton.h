#pragma once
#include "engine/core/Ptr.h"
#include "game/race_org/list/RaceRequirementsVisuals.h"
#include <functional>

class MVButton;
class PlayerNameAndImage;
class RaceGroup;
class StatsRating;
class TimeUpdateUIText;
struct MVRace;

// The card of a race in the list. It is filled once; what it shows and what a press does stay as they are.
class RaceTokenButton : public RaceRequirementsVisuals {
public:
    enum class State { Closed, Locked, UpdateNeeded, Open, Closing, NoCar };
    using OnRace = std::function<void(const std::string& raceID)>;

    void SetRace(const Ptr<MVRace>& race, const OnRace& onPressRace, const OnRace& onCollectReward,
                 const RaceGroup& raceGroup);
    void SetGrayedOut(bool set) override;
    const MVRace& Race() const { return *currentRace; }
    State GetState() const { return state; }

    static void ShowRaceOver(const MVRace& race);
    // For a race whose time is up, and whose result is not there yet.
    static void ShowRaceClosing();

    Ref<Object> timeObj;

    void OnUpdate() override;

private:
    static State StateOf(const MVRace& race);
    static void ShowMessage(const std::string& title, const char* textKey);
    static void ShowUpdateNow();
    std::function<void()> PressAction(const OnRace& onPressRace, const OnRace& onCollectReward) const;
    void ShowTrack();
    void ShowState();
    void ShowEntrants(const RaceGroup& raceGroup);
    void ShowOwnPlace(const RaceGroup& raceGroup);

    Ref<MVButton> raceButton;
    Ref<Object> raceOngoingObj, raceDoneObj;
    std::vector<Ref<Text>> raceNameText, raceLapsText;
    Ref<Image> racetrackImage, _trackTagImage, _trackTagImageRaceOver;
    Ref<Object> _raceVariantObj;
    Ref<TimeUpdateUIText> timeLeftUpdateUI;
    Ref<Text> timeText;
    Ref<Image> timeBar;
    Ref<Image> _otherParticipantsImage;
    Ref<Text> _otherParticipantsText;
    std::vector<Ref<PlayerNameAndImage>> _friendsObjs; // each with an image as its frame
    Ref<Object> participantsObj;                       // the player's place, and what it earns
    Ref<Text> participantsText;
    Ref<Image> _participantImage, toolboxIcon, _racegroupBackground, _racegroupLogo;
    Ref<StatsRating> _racegrounRating;

    Ptr<MVRace> currentRace;
    State state = State::Open;
    bool isBlinking = false;
    float blinkTime = 0;

    SCENE_FIELDS(raceButton, raceOngoingObj, raceDoneObj, raceNameText, raceLapsText, racetrackImage,
                 _trackTagImage, _trackTagImageRaceOver, _raceVariantObj, timeObj, timeLeftUpdateUI, timeText,
                 timeBar, _otherParticipantsImage, _otherParticipantsText, _friendsObjs, participantsObj,
                 participantsText, _participantImage, toolboxIcon, _racegroupBackground, _racegroupLogo,
                 _racegrounRating)
};
