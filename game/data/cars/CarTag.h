#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/Enums.h"

class Sprite;

// How a tag of car types looks.
class CarTag : public Asset {
public:
    int tagFontIndex = 1; // of its picture in texts
    GameVehicleTag tag = GameVehicleTag::Unknown;
    AssetPtr<Sprite> tagSprite, tagSpriteSmall, tagBackgroundSprite, tagOutlined;
    Color tagColor;
    bool tintColors = false;

    // General for what is no tag, with a line in the log.
    static GameVehicleTag ParseString(const std::string& text);
    static std::string GetLocalizedTag(const std::string& text, bool withLogo);
    static std::string GetLocalizedTag(GameVehicleTag tag, bool withLogo);
    static std::string GetLocalizedTagDescription(const std::string& text);
    static std::string GetColoredLocalizedTag(const std::string& text, bool withLogo);

    std::string GetTagFontIcon() const;
    Color GetDarkenTagColor() const { return Lerp(tagColor, Color(0, 0, 0), 0.35f); }

private:
    SCENE_FIELDS(tagFontIndex, tag, tagSprite, tagSpriteSmall, tagBackgroundSprite, tagOutlined, tagColor,
                 tintColors)
};
