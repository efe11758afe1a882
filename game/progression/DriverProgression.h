#pragma once
#include "engine/scene/Component.h"

struct DriverProgressionClaimAllReward;
struct DriverProgressionReward;

// The screen with the track of driver levels. The game doesn't have it yet, and says so.
class DriverProgression : public Component {
public:
    static inline Ref<DriverProgression> instance;

    static void ResetHighestLoadedLevelSent() {}

    void ShowDriverProgression();
    void CreateClaimVisuals(int /*step*/, int /*reward*/, const DriverProgressionReward&, bool /*isLevel*/,
                            bool /*isFast*/) {}
    void CreateMultipleVisuals(const DriverProgressionClaimAllReward&) {}
};
