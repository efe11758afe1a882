#include "game/data/races/Track.h"
#include "engine/core/Log.h"
#include "engine/scene/Broadcast.h"
#include "game/core/Broadcasts.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVTrackManager.h"
#include <algorithm>

REGISTER_ASSET(Track);

void Track::SetCurrentTrackVariant(TrackVariant variant) {
    if (std::exchange(currentTrackVariant, variant) == variant) return;
    Broadcast(&ITrackVariantChanged::OnTrackVariantChanged, false);
}

const Track::TrackVariantPrefab* Track::GetTrackVariantPrefab(TrackVariant variant) const {
    if (variant == TrackVariant::Normal) return &defaultTrackVariant;
    auto found = std::ranges::find(trackVariants, variant, &TrackVariantPrefab::trackVariant);
    return found == trackVariants.end() ? nullptr : &*found;
}

const AssetLink<Template>& Track::GetTrackAdressablePath(TrackVariant variant) const {
    if (defaultTrackVariant.trackAdressablePath.IsEmpty())
        Log::Failure("the track " + name + " is missing defaultTrack");
    auto* found = GetTrackVariantPrefab(variant);
    return (found ? *found : defaultTrackVariant).trackAdressablePath;
}

const AssetLink<Template>& Track::GetTrackBackground(TrackVariant variant) const {
    auto* found = GetTrackVariantPrefab(variant);
    bool hasBackground = found && !found->trackVariantBackground.IsEmpty();
    SetCurrentTrackVariant(hasBackground ? variant : TrackVariant::Normal);
    return (hasBackground ? *found : defaultTrackVariant).trackVariantBackground;
}

GameVehicleTag Track::GetTrackTag() const {
    if (!MVManagers::instance) return tag;
    auto& manager = MVManagers::instance->mvTrackManager;
    auto* known = manager && manager->IsUpToDate ? manager->GetTrackByKey(trackKey) : nullptr;
    return known ? known->Tag : tag;
}
