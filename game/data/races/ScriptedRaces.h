#pragma once
#include "engine/core/Ptr.h"

struct MVRace;

// The two races of a newcomer's first day. They are made here and never exist on the backend.
namespace ScriptedRaces {
constexpr const char *FirstId = "onboardingRace1", *SecondId = "onboardingRace2";

// Each with its ghost as the only entrant, and without an end.
Ptr<MVRace> MakeFirst();
Ptr<MVRace> MakeSecond();

// Four made-up entrants, with the same times on every machine.
void CreateFakeUsers(MVRace& race);
}
