#pragma once
#include "game/race_org/list/RaceRequirementsVisuals.h"

struct MVRace;

// The outline of a race's track with its start, the number of laps, and the cars that are admitted.
class TrackInformation : public RaceRequirementsVisuals {
public:
    void SetToRace(const MVRace& race);

private:
    Ref<Text> laps_text;
    Ref<Image> trackIcon;
    Ref<Object> _trackStart; // on the outline, from its lower left corner

    SCENE_FIELDS(laps_text, trackIcon, _trackStart)
};
