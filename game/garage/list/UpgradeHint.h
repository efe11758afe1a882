#pragma once
#include "game/data/races/MVOnboarding.h"

class Object;

using UpgradeHint = MVOnboarding::PostOnboardingTooltips;

// One of the hints that lead a newcomer to the first level-up, if it is still due. In a list it opens a room
// below the target's row.
void ShowUpgradeHint(UpgradeHint hint, Object& target, const Object* row = nullptr, Object* room = nullptr);
