#pragma once
#include "engine/render/pictures/Sprite.h"
#include "game/data/Enums.h"
#include "game/ui/widgets/FilledCircle.h"

class AchievementList;
class Text;

// One group's collected goals: a round badge, or a tab when docked. It may filter a list.
class AchievementProgressBar : public FilledCircle {
public:
    AchievementGroup achievementGroup = AchievementGroup::Unknown;

    // Its group's look, with nothing collected.
    void SetToAchievementGroup();
    void SetAmount(int collected, int total, std::optional<float> wait);
    void SetMorfAmount(float morph, bool forced);

    // As the list's filter.
    bool IsChosen() const { return isChosen; }
    void SetChosen(bool on);
    void Bttn_ActivateAchievementProgress();

private:
    bool isChosen = false;
    float _lastMorf = 0;

    Ref<AchievementList> achievementList;
    Ref<Image> _achievementIcon, _backgroundImage;
    std::vector<Ref<Image>> _acievementCircleImages;
    std::vector<AssetPtr<Sprite>> _bevels; // ever less round
    Ref<Text> _achievementText, _achievementAmount;
    Color blueColor, blackColor, grayColor;
    // Undocked and docked.
    Vec2 iconPos{30, 0}, badgeSize{160, 80}, overlayInset{15, 8}, circleInset{15, 0},
        backgroundWidth{70, 166}, backgroundInset{8, 0};

    SCENE_FIELDS(achievementGroup, achievementList, _achievementIcon, _backgroundImage,
                 _acievementCircleImages, _bevels, _achievementText, _achievementAmount, blueColor,
                 blackColor, grayColor, iconPos, badgeSize, overlayInset, circleInset, backgroundWidth,
                 backgroundInset)
    SCENE_OPERATIONS(Bttn_ActivateAchievementProgress)
};
