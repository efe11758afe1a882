#pragma once
#include "engine/scene/Component.h"

// Gives the object the size of what it holds: its group's children, its text or its picture.
class SizeFitter : public Component {
public:
    bool Fits(int axis) const { return axis == 0 ? width : height; }
    void SetFitsWidth(bool fits);
    void SetFitsHeight(bool fits);

private:
    bool width = false, height = false;

    SCENE_FIELDS(width, height)
};
