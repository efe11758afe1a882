#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

struct View;

// The sky of a stage or of the scene, and the haze into which far things fade.
class Environment : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    Color sky{0.36f, 0.62f, 0.87f}, horizon{0.84f, 0.91f, 0.95f};
    float hazeStart = 40, hazeEnd = 400; // how far away

    // None: there is no haze.
    static const Environment* For(const View& view);

    SCENE_FIELDS(sky, horizon, hazeStart, hazeEnd)
};
