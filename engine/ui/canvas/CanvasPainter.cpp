#include "engine/ui/canvas/CanvasPainter.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/text/Letters.h"
#include "engine/ui/text/TextBlock.h"

static const AssetPtr<Material>& UsualMaterial(const char* shader) {
    static auto& materials = *new std::unordered_map<std::string_view, AssetPtr<Material>>;
    auto [place, isNew] = materials.try_emplace(shader);
    if (isNew) place->second = MakeAsset<Material>(Assets::Load<Shader>(shader));
    return place->second;
}

void CanvasPainter::DrawQuads(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture,
                              std::span<const Vertex> corners) const {
    Add(material ? material : UsualMaterial("shaders#image"), texture, corners);
}

void CanvasPainter::DrawText(const AssetPtr<Material>& material, const TextBlock& text) const {
    const AssetPtr<Material>& own = material ? material : UsualMaterial("shaders#text");
    Add(own, Letters::Sheet(), text.outlines);
    Add(own, Letters::Sheet(), text.vertices);
    for (const TextBlock::Picture& picture : text.pictures)
        DrawSprite(nullptr, *picture.sprite, picture.place, picture.color);
}

void CanvasPainter::DrawRect(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture,
                             const Rect& place, const Rect& uv, const Color32& color) const {
    Vertex corners[4];
    const Vec2 shares[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (int i = 0; i < 4; ++i) {
        corners[i].position = Vec3(place.min + place.size * shares[i], 0);
        corners[i].uv = uv.min + uv.size * shares[i];
        corners[i].color = color;
    }
    DrawQuads(material, texture, corners);
}

void CanvasPainter::DrawSprite(const AssetPtr<Material>& material, const Sprite& sprite, const Rect& place,
                               const Color32& color) const {
    DrawRect(material, sprite.texture, place, sprite.Uv(), color);
}

void CanvasPainter::Add(const AssetPtr<Material>& material, const AssetPtr<Texture>& texture,
                        std::span<const Vertex> corners) const {
    static auto& placed = *new std::vector<Vertex>;
    placed.assign(corners.begin(), corners.end());
    for (Vertex& corner : placed) {
        corner.position = Vec3(matrix * Vec4(corner.position, 1));
        // A mask has the shape of its picture, however faint that is.
        corner.color.a =
            masking == Draw::Masking::None ? uint8_t(float(corner.color.a) * alpha + 0.5f) : uint8_t(255);
    }
    if (fade && masking == Draw::Masking::None) fade->Apply(placed);
    mesh->Add({material, texture, clip, masks, masking}, placed);
}
