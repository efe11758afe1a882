#include "engine/ui/text/TextSprites.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"

REGISTER_ASSET(TextSprites);

// As high as a line: a little more than its letters.
static constexpr float Height = 1.35f, Below = 0.33f;

const TextSprites& TextSprites::Get() {
    static auto& sprites = *new AssetPtr(Assets::Load<TextSprites>("text#sprites"));
    return *sprites;
}

const Sprite* TextSprites::Find(int index) const {
    return size_t(index) < cells.size() ? cells[size_t(index)].sprite.Get() : nullptr;
}

Rect TextSprites::PlaceOf(const Sprite& sprite) {
    return {{0.04f, -Below}, {Height * sprite.area.size.x / sprite.area.size.y, Height}};
}

float TextSprites::WidthOf(int index) const {
    const Sprite* sprite = Find(index);
    return sprite ? PlaceOf(*sprite).size.x + 0.08f + cells[size_t(index)].gap : 0;
}
