#pragma once
#include "engine/scene/Component.h"

// The shop's free toolbox for a watched video.
class MVShopAds : public Component {
public:
    static inline Ref<MVShopAds> instance;

    void OnRewardClaimed() {}
};
