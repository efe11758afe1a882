#pragma once
#include "engine/ui/canvas/CanvasMesh.h"
#include "engine/ui/canvas/EdgeFade.h"

class Sprite;
class TextBlock;

// Takes the shapes of a canvas' graphics, each in its object's own space, and what its parents make of it:
// place, alpha, clipping.
class CanvasPainter {
public:
    explicit CanvasPainter(CanvasMesh& mesh) : mesh(&mesh) {}

    // None stands for the usual material and for a white texture.
    void DrawQuads(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture,
                   std::span<const Vertex> corners) const;
    void DrawRect(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture, const Rect& place,
                  const Rect& uv, const Color32& color) const;
    // material: of the letters; pictures in the text keep theirs.
    void DrawText(const AssetPtr<Material>& material, const TextBlock& text) const;
    void DrawSprite(const AssetPtr<Material>& material, const Sprite& sprite, const Rect& place,
                    const Color32& color) const;

    CanvasMesh* mesh;
    Mat4 matrix{1};
    float alpha = 1;
    std::optional<Rect> clip;
    std::optional<EdgeFade> fade;
    int masks = 0;
    Draw::Masking masking = Draw::Masking::None;

private:
    void Add(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture,
             std::span<const Vertex> corners) const;
};
