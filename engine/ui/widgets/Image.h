#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/ui/widgets/Graphic.h"

// Shows a sprite over the whole rectangle, or a plain colour without one. A sprite with borders keeps them
// as wide as they are drawn.
class Image : public Graphic {
public:
    enum class Fill { Whole, FromLeft, Clockwise, CounterClockwise };

    Image() : Graphic(true) {}

    const AssetPtr<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(AssetPtr<Sprite> newSprite);
    void SetNativeSize();

    // How much of it is shown, 0 to 1, in the way that the scene has chosen.
    float Amount() const { return amount; }
    void SetAmount(float newAmount);
    void SetFill(Fill newFill);

    float PreferredSize(int axis) const override;
    void Draw(const CanvasPainter& painter) const override;

private:
    AssetPtr<Sprite> sprite;
    Fill fill = Fill::Whole;
    float amount = 1;

    SCENE_FIELDS(sprite, fill, amount)
};
ENUM_NAMES(Image::Fill, Whole, FromLeft, Clockwise, CounterClockwise)
