#pragma once
#include "game/ui/buttons/PressedByKey.h"

// On the button that a screen advises. While a text is typed, the key ends that.
class PressedByEnterKey : public PressedByKey {
    bool IsKeyWanted() const override;
    void UseKey() override;
};
