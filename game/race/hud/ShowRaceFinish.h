#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "game/data/races/MVRace.h"

class ShowRaceParticipant;
class Text;

// The list after the finish: the ghost and the player, who change places when the player was faster.
class ShowRaceFinish : public Component {
public:
    std::vector<Ptr<MVRace::Participant>> participantList; // the ghost, if there was one, then the player

    // Also leads new players on to their next step.
    void SetToRace();
    void MoveAround();

private:
    void SetParticipants();
    static void AdvanceOnboarding();
    Routine SwapIE();
    bool IsFirst(float ownTime) const;
    void ShowVerdict(float ghostTime, float ownTime);

    Ref<Object> participantObj;      // with a list
    Ref<Object> finishedObj, wonObj; // headlines
    Ref<Object> gapObj, crownObj;
    Ref<Text> gapText, aheadText;
    AssetPtr<Template> participantTemplate;
    std::vector<Ref<ShowRaceParticipant>> timeObjs;

    SCENE_FIELDS(participantObj, finishedObj, wonObj, gapObj, crownObj, gapText, aheadText,
                 participantTemplate)
};
