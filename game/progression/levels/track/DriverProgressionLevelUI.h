#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/progression/levels/track/TrackPlan.h"

class DriverProgressionRewardsUI;
class Image;
class RewardButtonPool;

// One level of the track: its colour, its part of the XP meter, and those of its groups that are near the
// view.
class DriverProgressionLevelUI : public Component {
public:
    // In depths of the track.
    struct View {
        float top = 0, height = 0;
        float seenFrom = 0; // groups above have yet to pop in
    };

    void SetToSection(const TrackPlan::Section& newSection, bool isLast, RewardButtonPool& buttonPool);
    // Gives the buttons back and destroys the section.
    void DestroyALevelObj();

    int Number() const { return section.Number(); }
    // None for a stop that is not built.
    const std::vector<Ref<DriverProgressionRewardsUI>>& Groups() const { return groups; }

    void UpdateCurrentPosition(const View& view);
    // Shares of the level.
    void SetXPAmount(float earned, float claimed);

private:
    void SetBackgroundImageColor(const Color& color);
    // For the lowest and the highest level of the track.
    void SetToLvl0();
    void SetToLvl99();
    void CheckVisibility(const View& view);
    // The group of one of the section's stops.
    void CreateLevelStep(size_t index, bool prePopped);
    void RemoveLevelStep(size_t index);
    void PopInNextGroup(const View& view);
    void StickHeader(const View& view);
    void SetXPAmountToBar(Object& bar, float amount) const;

    TrackPlan::Section section;
    std::vector<Ref<DriverProgressionRewardsUI>> groups; // as the section's stops
    Ref<RewardButtonPool> pool;

    AssetPtr<Template> levelRewardsTemplate, stepRewardsTemplate;
    Ref<Object> rewardsParent, _xpRT, _prefillRT, startLine;
    Ref<Image> _backgroundImage;

    SCENE_FIELDS(levelRewardsTemplate, stepRewardsTemplate, rewardsParent, _xpRT, _prefillRT, startLine,
                 _backgroundImage)
};
