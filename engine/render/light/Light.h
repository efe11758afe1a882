#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

struct View;

// Lights the stage that it stands on, or the scene. The first directional one counts as the sun there.
class Light : public Component {
public:
    enum class Kind { Directional, Point, Spot };

    void OnEnabled() override;
    void OnDisabled() override;

    Kind kind = Kind::Directional;
    Color color;
    float intensity = 1;
    float range = 10;
    float spotAngle = 30;     // of the whole cone
    bool castsShadows = true; // the sun only
    uint32_t layers = ~0u;    // that cast shadows

    // Those that shine on what the view shows.
    static std::vector<const Light*> For(const View& view);

    SCENE_FIELDS(kind, color, intensity, range, spotAngle, castsShadows, layers)
};
ENUM_NAMES(Light::Kind, Directional, Point, Spot)
