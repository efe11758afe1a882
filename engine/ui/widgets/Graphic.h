#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class CanvasPainter;
class Material;
class Tween;

// What draws a screen object: an image, a text. An object has one at most.
class Graphic : public Component {
public:
    const Color& GetColor() const { return color; }
    void SetColor(const Color& newColor);
    void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
    Tween& ColorTo(const Color& to, float seconds);
    Tween& FadeTo(float alpha, float seconds);

    // None stands for the usual one.
    const AssetPtr<Material>& GetMaterial() const { return material; }
    void SetMaterial(AssetPtr<Material> newMaterial);

    // Whether touches stop here, or go on to what lies below.
    bool TakesInput() const { return takesInput; }
    void SetTakesInput(bool takes) { takesInput = takes; }

    // False: masks around the object leave it whole.
    bool IsMasked() const { return isMasked; }
    void SetMasked(bool masked) {
        isMasked = masked;
        MarkForDrawing();
    }

    // What a SizeFitter gives the object.
    virtual float PreferredSize(int axis) const = 0;
    virtual void Draw(const CanvasPainter& painter) const = 0;
    void OnFieldAnimated() override;

protected:
    explicit Graphic(bool takesInput) : takesInput(takesInput) {}
    void MarkForDrawing();

    Color color;
    AssetPtr<Material> material;
    bool takesInput, isMasked = true;

    SCENE_FIELDS(color, material, takesInput, isMasked)
};
