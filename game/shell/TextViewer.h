#pragma once
#include "engine/scene/Component.h"

// Shows a long text, such as the credits.
class TextViewer : public Component {
public:
    void PopIn() {}
};
