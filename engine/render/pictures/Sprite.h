#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Texture.h"

// A part of a texture, with a size in the world.
class Sprite : public Asset {
public:
    AssetPtr<Texture> texture;
    Rect area; // in pixels
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    // Left, bottom, right and top edge, in pixels: they keep their width when the sprite is stretched.
    Vec4 border{0, 0, 0, 0};

    Sprite() = default;
    // The whole picture.
    explicit Sprite(AssetPtr<Texture> texture, Vec2 pivot = {0.5f, 0.5f});
    // One of the icons that the build has drawn, or a picture below assets/.
    static std::shared_ptr<Asset> Load(const std::string& name);

    // Its own size on a canvas.
    Vec2 Size() const { return area.size * (100 / pixelsPerUnit); }
    // In the texture, 0 to 1.
    Rect Uv() const;
};
