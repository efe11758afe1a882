#include "engine/render/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneClass.h"

REGISTER_ASSET(Sprite);

Sprite::Sprite(AssetPtr<Texture> newTexture, Vec2 pivot) : texture(std::move(newTexture)), pivot(pivot) {
    area.size = {texture->Width(), texture->Height()};
}

std::shared_ptr<Asset> Sprite::Load(const std::string& name) {
    return std::make_shared<Sprite>(Assets::Load<Texture>(name));
}

Rect Sprite::Uv() const {
    Vec2 whole(texture->Width(), texture->Height());
    return {area.min / whole, area.size / whole};
}
