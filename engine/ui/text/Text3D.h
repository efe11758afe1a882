#pragma once
#include "engine/render/Drawable.h"
#include "engine/ui/canvas/CanvasMesh.h"
#include "engine/ui/text/TextLabel.h"

// A label in the 3D world, read along the object's forward axis. A text of size 100 is a unit high.
class Text3D : public Drawable, public TextLabel {
public:
    int sortingOrder = 0;

    void SetColor(const Color& newColor) { color = newColor; }

    void AddDraws(const View& view, DrawList& list) override;
    void OnFieldAnimated() override { MarkTextChanged(); }

protected:
    Rect TextBox() const override;
    const Color& TextColor() const override { return color; }
    void TextChanged() override { isDrawn = false; }

private:
    Color color, drawnColor;
    Vec2 box{2, 1}; // in the world, around the object
    AssetPtr<Material> material;
    CanvasMesh mesh;
    bool isDrawn = false;

    SCENE_FIELDS(text, style, size, smallest, fit, wrap, justify, tags, align, color, box, material,
                 sortingOrder)
};
