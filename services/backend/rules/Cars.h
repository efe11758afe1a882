#pragma once
#include "services/backend/Call.h"

// The account's "cars" and "catalogue" lie in the form in which the game reads them.
namespace Cars {

// A new car of a type, not yet in the garage; refuses an unknown type.
Json Make(Call& call, const std::string& unicar, const std::string& color);
// A made-up player's car, from its "unicar", "color", "level", "accessories", "nickname" and "history".
Json Describe(const Content& content, const Json& description, const std::string& id);
// Puts it into garage, catalogue and statistics, and answers it.
Json Add(Call& call, Json car);
// The account's car; refuses an unknown one.
Json& Find(Call& call, const std::string& id);

void RequirePlace(Call& call, int64_t cars = 1);
int64_t Places(const Content& content, const Json& player);
int64_t PlacesTaken(const Json& player);

Json& CatalogueEntry(Call& call, const std::string& unicar);
// Whether a car of the type may enter the race.
bool MeetsRequirements(const Json& race, const Json& unicar);

// In km/h, with the points that it was given.
double TopSpeed(const Content& content, const Json& car);

// Whether parts for the type can still build or better a car.
bool ArePartsOfUse(const Call& call, const std::string& unicar);

bool IsOnCooldown(const Json& car, int64_t now);
void StartCooldown(Call& call, Json& car);
// What every run brings: parts for the car's type, its history, and its rest. Answers the car.
Json Drive(Call& call, Json& car, double kilometres, int64_t parts);

Json GetCars(Call& call);
Json GetCatalogue(Call& call);
Json SawCar(Call& call);
Json BuyUnicar(Call& call);
Json CanBuyRequiredCar(Call& call);
Json BuyRequiredCar(Call& call);
Json SetFavorite(Call& call);
Json SetNickname(Call& call);
Json SetPlate(Call& call);
Json AddAccessory(Call& call);
Json RemoveAccessory(Call& call);
Json BuySlots(Call& call);
Json RemoveCooldown(Call& call);
Json Scrap(Call& call);
Json Upgrade(Call& call);

}
