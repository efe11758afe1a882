#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"

class Image;
class MVButton;
struct GenericReward;

// A reward in little room: the icon of its main part. A tap names it, or shows all parts when there are more.
class GenericRewardViewer : public Component {
public:
    void SetToReward(const GenericReward& reward);
    void SetToUnknown();
    // Above the messages, or back among its neighbours.
    void SetCanvasLayer(bool set);

    void Bttn_PressReward();
    void Bttn_OpenRewardPopup();

private:
    void SetUnicarReward(const std::string& uniKey);
    void SetToolboxReward(int id);
    void SetAccessoryReward(const std::string& key);
    void SetGreensReward();
    void SetToolsReward();
    // An empty frame, whatever was shown before.
    void Clear();
    // Without a size it fills the frame.
    void ShowPicture(const AssetPtr<Sprite>& sprite, Vec2 position = {0, 0}, std::optional<Vec2> size = {});
    void HoldDown();

    Ref<MVButton> _thisButton;
    Ref<Image> _rewardImage, _rewardMask;
    Ref<Object> _rewardQuestionMark, _plusObj;
    Vec2 frameSize{88, 88};
    Color frameColor;

    std::string _toolboxTooltip;
    Ptr<GenericReward> _thisReward;
    Latest picture;
    bool _clicked = false;

    SCENE_FIELDS(_thisButton, _rewardImage, _rewardMask, _rewardQuestionMark, _plusObj, frameSize, frameColor)
    SCENE_OPERATIONS(Bttn_PressReward, Bttn_OpenRewardPopup)
};
