#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"

class Image;
class Text;

// What a mission asks for, or the car that has met it. A tap explains what is asked.
class MissionIcon : public Component {
public:
    // "#car" stands for any.
    void SetText(const std::string& brand);
    void SetTags(const std::string& tag);
    void SetUnicar(const std::string& unicar);
    void SetScannedCarIcon(const AssetPtr<Sprite>& newSprite);
    void DisableAllIcons();
    void Bttn_Click();

private:
    void ShowLabel(const std::string& text);

    std::string explanation;

    Ref<Image> scannedCarIcon, unicarIcon;
    Ref<Text> realBrandText;

    SCENE_FIELDS(scannedCarIcon, unicarIcon, realBrandText)
    SCENE_OPERATIONS(Bttn_Click)
};
