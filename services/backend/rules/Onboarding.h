#pragma once
#include "services/backend/Call.h"

// The first steps of a new player: a car to choose, two scripted races, a gift.
namespace Onboarding {

// One of the offered cars, not yet in the garage.
Json MakeCar(Call& call, int64_t index);
bool HasChosenCar(const Json& player);
bool IsOver(const Json& player);

Json GetCars(Call& call);
Json SetCar(Call& call);
Json SetIdentifier(Call& call);
Json ParticipateInRace(Call& call);
Json CollectRaceReward(Call& call);
Json Skip(Call& call);

}
