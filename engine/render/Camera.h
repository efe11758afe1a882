#pragma once
#include "engine/render/View.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"
#include <optional>

// Takes pictures of what lies before its object: while it is switched on, whenever the screen needs a new
// one.
class Camera : public Component {
public:
    // Keep: what other cameras have drawn before stays behind this one's picture. A texture starts
    // transparent.
    enum class Background { Sky, Color, Keep };
    struct Ray {
        Vec3 from, direction;
    };

    void OnEnabled() override;
    void OnDisabled() override;

    int order = 0; // lower ones draw first
    uint32_t layers = ~0u;
    Background background = Background::Sky;
    Color backgroundColor{0, 0, 0, 1};
    Rect viewport{{0, 0}, {1, 1}};  // shares of the target; may reach beyond it
    AssetPtr<RenderTexture> target; // none: the screen

    bool isOrthographic = false;
    float fieldOfView = 60; // from bottom to top
    float narrowest = 0;    // width to height; a narrower picture shows more above and below, not less beside
    float size = 5;         // half the height that an orthographic one sees
    float nearPlane = 0.3f, farPlane = 1000;

    // Takes a picture now, also while it is switched off.
    void Render();

    // Width to height of its picture.
    float Aspect() const;
    Mat4 Projection() const;
    void SetProjection(const Mat4& projection) { ownProjection = projection; }
    void ResetProjection() { ownProjection.reset(); }

    // 0 to 1 in the picture, and the distance ahead.
    Vec3 ToViewport(const Vec3& point) const;
    Vec3 ToPixels(const Vec3& point) const;
    Vec3 FromPixels(const Vec3& pixelsAndDepth) const;
    Ray RayThrough(Vec2 pixels) const;
    // Camera space looks along -Z.
    Vec3 CameraToWorld(const Vec3& point) const;

    View GetView() const;

    // The one that draws the scene itself on the screen, before all others.
    static Camera* Main();

private:
    bool DrawsOnScreen() const { return !target.Shared(); }
    glm::ivec2 TargetSize() const;
    Rect Pixels() const;

    std::optional<Mat4> ownProjection;

    SCENE_FIELDS(order, layers, background, backgroundColor, viewport, isOrthographic, fieldOfView, narrowest,
                 size, nearPlane, farPlane)
};
ENUM_NAMES(Camera::Background, Sky, Color, Keep)
