#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

// Takes something away for good when a special race is driven.
class DisableOnSpecialVariant : public Component, public ITrackVariantChanged {
public:
    void OnStarted() override { OnTrackVariantChanged(); }
    void OnTrackVariantChanged() override;

private:
    std::vector<std::string> _disabledTrackSpecials; // parts of the special race's name, in lower case
    Ref<Object> _disableObject;

    SCENE_FIELDS(_disabledTrackSpecials, _disableObject)
};
