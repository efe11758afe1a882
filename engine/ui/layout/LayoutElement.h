#pragma once
#include "engine/scene/Component.h"
#include <optional>

// What the object asks of the group that it lies in.
class LayoutElement : public Component {
public:
    // Absent: the rectangle's own size holds. It may be negative, and then takes room away.
    void SetPreferredHeight(std::optional<float> height);
    std::optional<float> Preferred(int axis) const { return axis == 0 ? preferredWidth : preferredHeight; }

    // The group passes over it.
    bool IsIgnored() const { return ignoreLayout; }
    void SetIgnored(bool ignored);

    void OnFieldAnimated() override;

private:
    std::optional<float> preferredWidth, preferredHeight;
    bool ignoreLayout = false;

    SCENE_FIELDS(preferredWidth, preferredHeight, ignoreLayout)
};
