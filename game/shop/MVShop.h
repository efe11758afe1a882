#pragma once
#include "engine/scene/Component.h"

// The shop's screen.
class MVShop : public Component {
public:
    static inline Ref<MVShop> instance;
    static inline std::string ShowShopFrom; // what led the player there
};
