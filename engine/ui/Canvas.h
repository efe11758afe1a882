#pragma once
#include "engine/scene/Component.h"

// Draws the screen objects below it. One inside another canvas only changes the order of its part.
class Canvas : public Component {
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
    // Pixels a unit, where the canvas fills the screen.
    float Scale() const;

    // Higher ones lie on top.
    int Order() const { return order; }
    void SetOrder(int newOrder) { order = newOrder; }

    // Sizes of all canvases that fill the screen.
    static void FitAll();

private:
    void Fit();

    Kind kind = Kind::Overlay;
    int order = 0;

    SCENE_FIELDS(kind, order)
};
ENUM_NAMES(Canvas::Kind, Overlay, Camera, World)
