#pragma once
#include "engine/render/Drawable.h"
#include "engine/ui/canvas/CanvasMesh.h"

class Camera;
class CanvasPainter;

// Draws the screen objects below it. One inside another canvas only gives its part an order of its own.
class Canvas : public Drawable {
public:
    static constexpr int CallbackOrder = -1000; // others read its size as soon as they are created

    enum class Kind {
        Overlay, // over everything: places in the world are pixels of the screen
        Camera,  // before a camera, which draws it
        World,   // a thing in the 3D world
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    // In units of the canvas.
    Vec2 Size() const;
    // Pixels a unit, where the canvas lies over everything.
    float Scale() const;

    // Higher ones lie on top; equal ones as they were switched on.
    int Order() const { return order; }
    void SetOrder(int newOrder) { order = newOrder; }
    void SetCamera(::Camera* newCamera);

    // The outermost canvas around it, or itself.
    Canvas& Outermost() const;
    Kind GetKind() const { return kind; }
    ::Camera* GetCamera() const { return camera.Get(); }

    // Those that are switched on.
    static const std::vector<Canvas*>& All();
    // Sizes and places of all canvases that fill a screen.
    static void FitAll();

    bool IsSeenBy(const View& view) const override;
    void AddDraws(const View& view, DrawList& list) override;
    // For measuring: gathers what has changed since the last picture.
    void Batch();

private:
    void Fit();
    void FitOverlay();
    void FitBeforeCamera();
    static void DrawObject(const Object& object, const Mat4& toCanvas, CanvasPainter painter);

    Kind kind = Kind::Overlay;
    int order = 0;
    Ref<::Camera> camera;
    float distance = 1; // from the camera

    CanvasMesh mesh;
    uint32_t drawnChanges = 0;

    SCENE_FIELDS(kind, order, camera, distance)
};
ENUM_NAMES(Canvas::Kind, Overlay, Camera, World)
