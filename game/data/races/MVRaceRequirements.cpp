#include "game/data/races/MVRaceRequirements.h"
#include "game/data/cars/UniCar.h"
#include <algorithm>
#include <set>

static bool Holds(const std::vector<std::string>& list, const std::string& text) {
    return std::ranges::find(list, text) != list.end();
}

bool MVRaceRequirements::CanUseUnicar(const UniCar& unicar) const {
    if (!prime_tag.empty() && !Holds(prime_tag, unicar.Primary_tag)) return false;
    if (Holds(excl_prime_tag, unicar.Primary_tag)) return false;
    if (!unikey.empty() && !Holds(unikey, unicar.Uni_key)) return false;
    if (Holds(excl_unikey, unicar.Uni_key)) return false;
    for (const std::string& tag : excl_secon_tags)
        if (Holds(unicar.Secondary_tags, tag)) return false;
    // A tag listed twice can never be met: the count is of different tags.
    std::set<std::string> met;
    for (const std::string& tag : secondary_tag)
        if (Holds(unicar.Secondary_tags, tag)) met.insert(tag);
    return met.size() == secondary_tag.size();
}
