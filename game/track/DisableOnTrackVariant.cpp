#include "game/track/DisableOnTrackVariant.h"
#include "engine/scene/Object.h"
#include "game/data/races/Track.h"
#include <algorithm>

REGISTER_COMPONENT(DisableOnTrackVariant);

void DisableOnTrackVariant::OnTrackVariantChanged() {
    auto& disabled = _disabledTrackVariants;
    bool isShown = std::ranges::find(disabled, Track::currentTrackVariant) == disabled.end();
    if (_disableObject) _disableObject->SetActive(isShown);
}
