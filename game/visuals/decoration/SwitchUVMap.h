#pragma once
#include "engine/scene/Component.h"

// Every other second its mesh shows another part of its picture: that of its second texture coordinates, or
// of its third.
class SwitchUVMap : public Component {
public:
    void OnUpdate() override;

private:
    void Switch();

    float runningTime = 0, lastTime = 0;
    bool hasSwapped = false;
};
