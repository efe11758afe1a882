#include "engine/render/pictures/Sprite.h"
#include "engine/files/BinaryReader.h"
#include "engine/render/pictures/BakedSheet.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include <filesystem>
#include <unordered_map>

REGISTER_ASSET(Sprite);

Sprite::Sprite(AssetPtr<Texture> newTexture, Vec2 pivot) : texture(std::move(newTexture)), pivot(pivot) {
    name = texture->name;
    area.size = {texture->Width(), texture->Height()};
}

// As tools/bake has written it.
static std::unordered_map<std::string, std::shared_ptr<Sprite>> ReadIcons(const std::string& file) {
    auto sheet = MakeAsset<BakedSheet>(file, Texture::Filter::Mipmaps);
    AssetPtr<Texture> texture(sheet.Shared());
    std::string notes = sheet->ReadNotes();
    BinaryReader reader(notes);
    auto pixelsPerUnit = reader.Take<float>();
    std::unordered_map<std::string, std::shared_ptr<Sprite>> icons;
    for (int count = reader.Take<int32_t>(); count > 0; --count) {
        auto& icon = icons[reader.TakeText()] = std::make_shared<Sprite>(texture);
        icon->pixelsPerUnit = pixelsPerUnit;
        for (float* number : {&icon->area.min.x, &icon->area.min.y, &icon->area.size.x, &icon->area.size.y,
                              &icon->border.x, &icon->border.y, &icon->border.z, &icon->border.w})
            *number = reader.Take<float>();
    }
    return icons;
}

std::shared_ptr<Asset> Sprite::Load(const std::string& name) {
    if (name.starts_with("icons/")) {
        static const auto& icons = *[] {
            auto* common = new auto(ReadIcons("icons"));
            common->merge(ReadIcons("signs"));
            return common;
        }();
        auto icon = icons.find(name);
        if (icon != icons.end()) return icon->second;
        return std::filesystem::exists(Assets::Path(name + ".svg")) ? ReadIcons("single/" + name)[name]
                                                                    : nullptr;
    }
    return std::make_shared<Sprite>(Assets::Load<Texture>(name));
}

Rect Sprite::Uv() const {
    Vec2 whole(texture->Width(), texture->Height());
    return {area.min / whole, area.size / whole};
}
