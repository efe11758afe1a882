#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/gpu/Properties.h"
#include "engine/scene/Component.h"

class Picture;
struct View;

// The light of a lamp that never moves, around the place below its object. It shows on a light map.
class LightPool : public Component {
public:
    Color color;
    float intensity = 1, radius = 10;

    SCENE_FIELDS(color, intensity, radius)
};

// Paints pools of light into one picture, seen from above, that lights whatever is near
// the ground. However many they are, drawing costs the same.
class LightMap : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;

    // None: there is no such light in the view.
    static const LightMap* For(const View& view);
    // Hands the picture and its place to all programs.
    void Send(const View& view) const;

private:
    void Paint(const LightPool& pool, Picture& picture) const;

    Ref<Object> lamps; // the pools are below it
    float texelSize = 1;
    Vec2 fade{6, 24}; // heights above its object between which the light dies away

    Rect area; // along X and Z
    AssetPtr<Texture> texture;

    SCENE_FIELDS(lamps, texelSize, fade)
};
