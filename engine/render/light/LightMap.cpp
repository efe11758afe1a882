#include "engine/render/light/LightMap.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(LightPool);
REGISTER_COMPONENT(LightMap);

static constexpr const char* TextureName = "_LightMap";

static std::vector<const LightMap*> maps;

static Vec2 FromAbove(const Component& thing) {
    Vec3 place = thing.GetTransform().Position();
    return {place.x, place.z};
}

void LightMap::OnEnabled() { maps.push_back(this); }

void LightMap::OnDisabled() {
    std::erase(maps, this);
    Properties::Global().SetTexture(TextureName, nullptr);
}

void LightMap::OnStarted() {
    std::vector<LightPool*> pools = lamps->GetAllInChildren<LightPool>();
    if (pools.empty()) return;
    Vec2 low(INFINITY), high(-INFINITY);
    for (const LightPool* pool : pools) {
        // The picture's edge stays dark, and so does all beyond it.
        low = glm::min(low, FromAbove(*pool) - pool->radius - 2 * texelSize);
        high = glm::max(high, FromAbove(*pool) + pool->radius + 2 * texelSize);
    }
    area = {low, high - low};
    glm::ivec2 size = glm::min(area.size / texelSize, Vec2(Picture::LargestSide));
    Picture picture(size.x, size.y);
    for (const LightPool* pool : pools) Paint(*pool, picture);
    texture = MakeAsset<Texture>(std::move(picture), Texture::Filter::Linear);
}

void LightMap::Paint(const LightPool& pool, Picture& picture) const {
    Vec2 texel = area.size / Vec2(picture.width, picture.height), center = FromAbove(pool) - area.min;
    glm::ivec2 from = (center - pool.radius) / texel, to = (center + pool.radius) / texel;
    Vec4 color = Vec4(pool.color) * pool.intensity * 255.0f;
    for (int y = from.y; y <= to.y; ++y)
        for (int x = from.x; x <= to.x; ++x) {
            Vec2 way = ((Vec2(x, y) + 0.5f) * texel - center) / pool.radius;
            float reach = std::max(1 - glm::dot(way, way), 0.0f);
            uint8_t* pixel = picture.At(x, y);
            // The brighter one counts, so that rows of lamps don't glare.
            for (int i = 0; i < 3; ++i)
                pixel[i] = std::max(pixel[i], uint8_t(std::min(color[i] * reach * reach, 255.0f)));
            pixel[3] = 255;
        }
}

const LightMap* LightMap::For(const View& view) {
    for (const LightMap* map : maps)
        if (map->texture && StageRoot::Of(*map->object) == view.stage) return map;
    return nullptr;
}

// Programs measure places from the camera.
void LightMap::Send(const View& view) const {
    Vec2 scale = 1.0f / area.size, camera(view.position.x, view.position.z);
    float depth = fade.y - fade.x;
    Properties& global = Properties::Global();
    global.SetTexture(TextureName, texture);
    global.SetVector("_LightMap_ST", {scale, (camera - area.min) * scale});
    global.SetVector("_LightMapFade",
                     {-1 / depth, (GetTransform().Position().y + fade.y - view.position.y) / depth, 0, 0});
}
