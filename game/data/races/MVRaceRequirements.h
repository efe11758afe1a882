#pragma once
#include "game/data/BackendRecord.h"

struct UniCar;

// Which cars a race admits. Empty lists admit all.
struct MVRaceRequirements : BaseGameSparksClass {
    std::vector<std::string> unikey, prime_tag;
    std::vector<std::string> secondary_tag; // a car type must have all of them
    std::vector<std::string> excl_unikey, excl_prime_tag, excl_secon_tags;

    bool CanUseUnicar(const UniCar& unicar) const;

    FIELDS_AFTER(BaseGameSparksClass, unikey, prime_tag, secondary_tag, excl_unikey, excl_prime_tag,
                 excl_secon_tags)
};
