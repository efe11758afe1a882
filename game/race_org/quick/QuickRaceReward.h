#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"

class Image;
struct GenericReward;

// What one of the day's wins in quick races brings. A tap tells how much.
class QuickRaceReward : public Component {
public:
    void SetToReward(const GenericReward& reward, bool collected);
    void Bttn_Click();

private:
    std::string _tooltip;

    Ref<Image> _imageSprite;
    Ref<Object> _checkMark;
    AssetPtr<Sprite> greensSprite, toolsSprite;

    SCENE_FIELDS(_imageSprite, _checkMark, greensSprite, toolsSprite)
    SCENE_OPERATIONS(Bttn_Click)
};
