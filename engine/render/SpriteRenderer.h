#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/pictures/Sprite.h"

// Shows a picture as a thing in the 3D world.
class SpriteRenderer : public Renderer {
public:
    const AssetPtr<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(AssetPtr<Sprite> newSprite) { sprite = std::move(newSprite); }
    const Color& GetColor() const { return color; }
    void SetColor(const Color& newColor) { color = newColor; }
    bool isFlipped = false; // left and right

    Bounds MeshBounds() const override;

protected:
    const Mesh* ShownMesh(const View& view) override;
    const Texture* ShownTexture() const override { return sprite ? sprite->texture.Get() : nullptr; }
    const char* UsualShader() const override { return "shaders#image"; }

private:
    // What the mesh was made for.
    struct Look {
        AssetPtr<Sprite> sprite;
        Color color;
        bool isFlipped = false;

        friend bool operator==(const Look&, const Look&) = default;
    };
    Rect Area() const;

    AssetPtr<Sprite> sprite;
    Color color;
    Mesh mesh;
    Look meshLook;

    SCENE_FIELDS(sprite, color, isFlipped)
};
