#include "game/race_org/screen/TrackInformation.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/Track.h"

REGISTER_COMPONENT(TrackInformation, RaceRequirementsVisuals);

static constexpr float OutlineSize = 256;

void TrackInformation::SetToRace(const MVRace& race) {
    const Track& track = MVManagers::instance->mvCarhandler->GetTrackVisuals(race.track_key);
    trackIcon->SetSprite(track.trackOutline);
    trackIcon->SetNativeSize();
    _trackStart->GetRect().SetAnchoredPosition(track.trackOutlineStartPosition * OutlineSize);
    _trackStart->transform.SetLocalEuler({0, 0, (race.reversed ? 180 : 0) - track.trackOutlineStartRotation});
    laps_text->SetText(std::to_string(race.laps) + "\n<sub><color=#CCCCCC>" +
                       Localized(race.laps > 1 ? "laps" : "lap"));
    SetRequirement(race);
}
