#pragma once
#include "engine/render/pictures/Texture.h"
#include "engine/ui/widgets/Graphic.h"

// Shows a texture, or the part of it that lies in a rectangle of 0 to 1.
class TextureImage : public Graphic {
public:
    TextureImage() : Graphic(true) {}

    const AssetPtr<Texture>& GetTexture() const { return texture; }
    void SetTexture(AssetPtr<Texture> newTexture);
    void SetNativeSize();

    const Rect& Uv() const { return uv; }
    void SetUv(const Rect& newUv);

    float PreferredSize(int axis) const override;
    void Draw(const CanvasPainter& painter) const override;

private:
    AssetPtr<Texture> texture;
    Rect uv{{0, 0}, {1, 1}};

    SCENE_FIELDS(texture, uv)
};
