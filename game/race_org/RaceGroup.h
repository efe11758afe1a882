#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"

// The colours of a division.
class RaceGroup : public Asset {
public:
    Color raceGroupColor, raceGroupColorLighter, raceGroupColorDarker, raceGroupColorButtonBackground;

private:
    SCENE_FIELDS(raceGroupColor, raceGroupColorLighter, raceGroupColorDarker, raceGroupColorButtonBackground)
};
