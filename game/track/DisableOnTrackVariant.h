#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"
#include "game/data/Enums.h"

// Hides something in some variants of a track.
class DisableOnTrackVariant : public Component, public ITrackVariantChanged {
public:
    void OnStarted() override { OnTrackVariantChanged(); }
    void OnTrackVariantChanged() override;

private:
    std::vector<TrackVariant> _disabledTrackVariants;
    Ref<Object> _disableObject; // another one than its own

    SCENE_FIELDS(_disabledTrackVariants, _disableObject)
};
