#pragma once
#include "engine/scene/Component.h"
#include "game/progression/levels/track/TrackStop.h"

class DriverProgressionButton;

// The track's buttons that are not in use, beside a sample of each type. Its object is inactive.
class RewardButtonPool : public Component {
public:
    float WidthOf(const TrackReward& reward) const;
    DriverProgressionButton& GetStepButton(const TrackReward& reward, Object& parent);
    void PoolStepButton(DriverProgressionButton& button);

private:
    const DriverProgressionButton& SampleFor(const TrackReward& reward) const;

    std::vector<Ref<DriverProgressionButton>> idle;
    std::vector<Ref<DriverProgressionButton>> _driverProgressionButtons;

    SCENE_FIELDS(_driverProgressionButtons)
};
