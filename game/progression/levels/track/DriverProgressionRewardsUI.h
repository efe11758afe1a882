#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/progression/levels/track/TrackStop.h"

class DriverProgressionButton;
class DriverProgressionButtonsParent;
class Image;
class RewardButtonPool;
class Text;

// A group of rewards on the track: its dot on the meter, its XP, and its lines of buttons. That of a level's
// end also has the number of the level reached.
class DriverProgressionRewardsUI : public Component {
public:
    void SetToStop(const TrackStop& newStop, RewardButtonPool& pool, bool prePopped);
    // Gives the buttons back and destroys the group.
    void Remove(RewardButtonPool& pool);

    const TrackStop& GetStop() const { return stop; }
    // By the reward's position; none beyond the last.
    DriverProgressionButton* GetButton(int reward) const;

    // As the player's record has it. The buttons pop out if the group is the next to be claimed.
    void ShowState();
    void PopOutButtons();
    // False when its lines are there already.
    bool PopIn();
    // Moves the number down by so much.
    void SetHeaderOffset(float offset);

private:
    void AddLineToLevelRewards(int buttons, RewardButtonPool& pool);
    // For the first reward that has none yet.
    void CreateRewardButton(Object& parent, RewardButtonPool& pool);
    void SetXpText(int xp);
    void SetLevelText(int level);
    void SetColor(const Color& color);
    void SetTextColor(const Color& color);

    TrackStop stop;
    bool isMovedOut = false;
    std::vector<Ref<DriverProgressionButtonsParent>> lines;
    std::vector<Ref<DriverProgressionButton>> driverProgressionButtons;

    AssetPtr<Template> lineTemplate;
    Ref<Object> linesParent, _levelObj; // a step has no level object
    std::vector<Ref<Image>> coloredImages;
    Ref<Text> _levelText, _xpText;

    SCENE_FIELDS(lineTemplate, linesParent, _levelObj, coloredImages, _levelText, _xpText)
};
