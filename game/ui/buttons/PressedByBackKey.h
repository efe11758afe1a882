#pragma once
#include "game/ui/buttons/PressedByKey.h"

// On a button that leads back.
class PressedByBackKey : public PressedByKey {
    bool IsKeyWanted() const override;
    void UseKey() override;
};
