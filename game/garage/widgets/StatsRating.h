#pragma once
#include "engine/scene/Component.h"

// An arrow that tells how much better or worse something gets.
class StatsRating : public Component {
public:
    // -2 to 2; what lies beyond counts as these.
    void SetArrows(int value);
    void HideArrows();
    void SetGrayedOut(bool set);

private:
    std::vector<Ref<Object>> _arrows; // -1, -2, 0, +1, +2; any may be none

    SCENE_FIELDS(_arrows)
};
