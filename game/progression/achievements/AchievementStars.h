#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "game/data/player/PlayerAchievements.h"

class MessagePanel;

// The goals of an achievement, a star each. The chosen one's reward is shown in the panel, which can be
// answered only while the player may claim it.
class AchievementStars : public Component {
public:
    void SetToAchievement(const Ptr<MetadataCollectionAchievement>& newAchievement, float newYOffset);

private:
    using Status = PlayerAchievement::PlayerAchievementStatus;

    void ShowStar(size_t index, bool isShown);
    void PressStar(size_t index);
    void SetPanel(size_t index);
    Status StatusOf(size_t index) const;
    Object& StarOf(size_t index) const;

    Ptr<MetadataCollectionAchievement> achievement;
    Ptr<PlayerAchievement> progress; // none when the player has not begun
    size_t current = 0;
    float yOffset = 0;

    Ref<MessagePanel> panel;
    Ref<Object> achievementStarsObj, achievementStarBarObj; // the bar marks the chosen star

    SCENE_FIELDS(panel, achievementStarsObj, achievementStarBarObj)
};
