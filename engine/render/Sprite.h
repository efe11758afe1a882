#pragma once
#include "engine/core/Math.h"
#include "engine/render/Texture.h"

// A part of a texture, with a size in the world.
class Sprite : public Asset {
public:
    AssetPtr<Texture> texture;
    Rect area; // in pixels
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;

    Sprite() = default;
    // The whole picture.
    explicit Sprite(AssetPtr<Texture> texture, Vec2 pivot = {0.5f, 0.5f});
    // A picture below assets/.
    static std::shared_ptr<Asset> Load(const std::string& name);

    // In the texture, 0 to 1.
    Rect Uv() const;
};
