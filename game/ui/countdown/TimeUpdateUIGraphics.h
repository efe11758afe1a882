#pragma once
#include "engine/scene/Component.h"

class Image;

// A small clock beside a countdown. All of them move in step.
class TimeUpdateUIGraphics : public Component {
public:
    static inline float lastFill = 0;
    static inline bool isClockWise = true;

    static void UpdateAllTimeUpdates(float newFill, bool clockWise);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SetDirection();

    static inline std::vector<Ref<TimeUpdateUIGraphics>> timeUpdateList;
    Ref<Image> whiteIcon;

    SCENE_FIELDS(whiteIcon)
};
