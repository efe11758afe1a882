#include "game/track/DisableOnSpecialVariant.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "game/race/DizivUzerController.h"
#include "game/race/SpecialRaceBase.h"
#include "game/track/DizivUzerTrack.h"

REGISTER_COMPONENT(DisableOnSpecialVariant);

void DisableOnSpecialVariant::OnTrackVariantChanged() {
    auto& race = DizivUzerController::instance;
    if (!_disableObject || !race || !race->currentLevelObj || !race->currentLevelObj->currentExtraRace)
        return;
    std::string name = Culture::Invariant().ToLower(race->currentLevelObj->currentExtraRace->object->name);
    for (const std::string& special : _disabledTrackSpecials)
        if (name.find(special) != std::string::npos) _disableObject->SetActive(false);
}
