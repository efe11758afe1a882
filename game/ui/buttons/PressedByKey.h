#pragma once
#include "engine/scene/Component.h"

// On a button that a key presses wherever a finger could.
class PressedByKey : public Component {
public:
    static constexpr int CallbackOrder = -100; // it lies over the screens, and takes the key first

    void OnUpdate() override;

private:
    virtual bool IsKeyWanted() const = 0;
    // Takes it from all others.
    virtual void UseKey() = 0;
    bool CanBeTouched() const;
};
