#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Text;
struct MVRace;

// The player's place among the entrants of a race, and the time until it closes.
class ShowRaceInformation : public Component {
public:
    void ShowOngoingRace(const Ptr<MVRace>& race);

    Ref<Object> selectCarButton;

    void OnUpdate() override;

private:
    void ShowTime();

    Ref<Text> participants_text, time_text;
    Ptr<MVRace> currentRace;
    double _nextUpdate = 0;

    SCENE_FIELDS(participants_text, time_text, selectCarButton)
};
