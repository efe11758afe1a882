#pragma once
#include "game/race_org/MVOnboarding.h"

class Object;

using UpgradeHint = MVOnboarding::PostOnboardingTooltips;

// One of the hints that lead a newcomer to the first level-up, if it is still due.
void ShowUpgradeHint(UpgradeHint hint, Object& target);
