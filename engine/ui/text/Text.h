#pragma once
#include "engine/ui/text/TextLabel.h"
#include "engine/ui/widgets/Graphic.h"

// A label on a canvas.
class Text : public Graphic, public TextLabel {
public:
    Text() : Graphic(false) {}

    float PreferredSize(int axis) const override;
    void Draw(const CanvasPainter& painter) const override;
    void OnFieldAnimated() override { MarkTextChanged(); }

protected:
    Rect TextBox() const override;
    const Color& TextColor() const override { return color; }
    void TextChanged() override;

private:
    SCENE_FIELDS(text, style, size, smallest, fit, wrap, justify, tags, align)
};
