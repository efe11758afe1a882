#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/Enums.h"

class AchievementProgressBar;
class Image;

// How far a player has come in each group of achievements. Docked, it is a narrow strip.
class AchievementProgress : public Component {
public:
    // Collected goals; a group that is missing has none.
    void SetProgressAmount(const OrderedMap<AchievementGroup, int>& collected);
    // From 0 to 1, docked.
    void SetMorfAmount(float morph, bool forced);

    std::optional<AchievementGroup> EnabledGroup() const;
    // All but this group's.
    void DisableProgressBarsBaseOnGroup(AchievementGroup group);
    void DisableAllProgressBars();

    void OnEnabled() override;

private:
    float _lastMorf = -1;

    Ref<Object> background;
    std::vector<Ref<AchievementProgressBar>> progressBars;
    std::vector<Ref<Image>> _barImages; // between them, when docked
    float _dockedHeight = 60, _undockedHeight = 160, _dockedLeftRight = 55, _undocketLeftRight = 80;

    SCENE_FIELDS(background, progressBars, _barImages, _dockedHeight, _undockedHeight, _dockedLeftRight,
                 _undocketLeftRight)
};
