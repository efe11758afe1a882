#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class CarNameAndTag;
class CarShowcase;
class LevelCircle;
class MVButton;
class SoundSource;
class Text;
struct GSPlayer;

// The last screen of a race: what it has brought the car and its driver, and the ways on from there.
class DizivUzerCarScreen : public Component {
public:
    Ref<Object> toolsPos;     // where the reward of a quick race flies from
    bool isRunCounted = true; // until the backend's answer says otherwise

    // As the result is sent.
    void NoteFinish();
    // Once for each race: it credits the parts.
    void SetToCar();

    // The pause menu's restart, too; the screen is not shown then.
    void Bttn_RaceAgain();

    // Greens that end the car's cooldown now; 0 when it is over.
    static int CooldownPrice();
    // The text of that key with this price, or with nothing in its place.
    static std::string WithPrice(const std::string& key);

    void OnDisabled() override { HideOverlays(); }

private:
    // The hint and the XP bar, which lie over all scenes.
    static void HideOverlays();
    void ShowCar();
    void CreditParts();
    void ShowParts(int parts);
    void CountParts(int before, int now);
    void OfferLevelUp();
    static bool CanRaceAgain();

    Routine ShowXPIE(std::string raceID);
    Routine ChangeTextOverTime(int from, int to, int max, float wait);
    Routine WaitToEnableBack(float wait, bool setUpgrade, int newAmountOfParts);
    Routine UpdateRaceAgainText();

    void RemoveCooldown(bool byVideo);
    void OnRemoveCooldown();

    Ref<Object> carLevelObj, raceAgainObj, _levelUpObj, tooltip1Pos;
    Ref<LevelCircle> carLevelCircle;
    Ref<CarShowcase> carShowcase;
    Ref<CarNameAndTag> carNameAndTag;
    Ref<Text> racesFraction_text, partsGoal_text, partsWon_text, raceAgain_text;
    Ref<Object> partsPanel, partsWonObj, headlineObj;
    Ref<MVButton> _levelUpBttn;
    Ref<SoundSource> ss_GainXP, ss_UpgradeReady;

    Ptr<GSPlayer> playerAtFinish; // no longer the current record after a reload
    int partsAtFinish = 0;
    RoutineHandle changeTextRoutine;

    SCENE_FIELDS(toolsPos, headlineObj, carLevelObj, raceAgainObj, _levelUpObj, tooltip1Pos, carLevelCircle,
                 carShowcase, carNameAndTag, racesFraction_text, partsGoal_text, partsWon_text,
                 raceAgain_text, partsPanel, partsWonObj, _levelUpBttn, ss_GainXP, ss_UpgradeReady)
    SCENE_OPERATIONS(Bttn_RaceAgain)
};
