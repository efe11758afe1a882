#include "engine/ui/widgets/TextureImage.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasPainter.h"

REGISTER_COMPONENT(TextureImage, Graphic);

void TextureImage::SetTexture(AssetPtr<Texture> newTexture) {
    if (newTexture == texture) return;
    texture = std::move(newTexture);
    object->GetRect().MarkForLayout();
}

void TextureImage::SetNativeSize() {
    if (texture) object->GetRect().SetSize({texture->Width(), texture->Height()});
}

void TextureImage::SetUv(const Rect& newUv) {
    if (newUv == uv) return;
    uv = newUv;
    MarkForDrawing();
}

float TextureImage::PreferredSize(int axis) const {
    if (!texture) return object->GetRect().Size()[axis];
    return float(axis == 0 ? texture->Width() : texture->Height());
}

void TextureImage::Draw(const CanvasPainter& painter) const {
    if (texture.Shared() && !texture) return; // destroyed
    painter.DrawRect(material, texture, object->GetRect().GetRect(), uv, color);
}
