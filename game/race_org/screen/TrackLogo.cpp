#include "game/race_org/screen/TrackLogo.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/Track.h"

REGISTER_COMPONENT(TrackLogo);

void TrackLogo::SetToRace(const MVRace& race, const std::string& subString) {
    const MVCarHandler& handler = *MVManagers::instance->mvCarhandler;
    const Track& track = handler.GetTrackVisuals(race.track_key);
    _trackLogo->SetSprite(track.trackLogo);
    _trackType->SetSprite(handler.GetCarTag(track.GetTrackTag()).tagOutlined);
    for (auto& image : {_trackLogo, _trackType}) image->SetNativeSize();
    for (auto& label : {raceName, raceNameBG}) label->SetText(GetName(race, subString));
}

static std::string KindOfRace(const std::string& trackKey) {
    static constexpr std::pair<const char*, const char*> Kinds[] = {{"city", "urban_race"},
                                                                    {"sport", "track_race"},
                                                                    {"offroad", "offroad_race"},
                                                                    {"onboard", "general_race"}};
    for (auto [word, textKey] : Kinds)
        if (trackKey.find(word) != std::string::npos) return Localized(textKey);
    return "";
}

std::string TrackLogo::GetName(const MVRace& race, const std::string& subString) {
    return KindOfRace(race.track_key) + "\n" +
           (subString.empty() ? "<sub>" + Culture::Current().ToUpper(race.GetRaceName()) : subString);
}
