#pragma once
#include "engine/scene/Component.h"

// On a button that leads back: the back key presses it wherever a finger could.
class PressedByBackKey : public Component {
public:
    static constexpr int CallbackOrder = -100; // it lies over the screens, and takes the key first

    void OnUpdate() override;

private:
    bool CanBeTouched() const;
};
