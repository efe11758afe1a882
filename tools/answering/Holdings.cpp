#include "tools/answering/Holdings.h"
#include "services/StandIns.h"
#include <set>

// Smaller numbers are amounts, or lengths of time.
static constexpr int64_t EarliestTime = 1'000'000'000;

static bool IsPassing(const std::string& key) {
    static const std::set<std::string_view> keys{"achievementChanges", "devices",      "draws",
                                                 "pushToken",          "requestTimes", "scannerslots",
                                                 "gameversions",       "day",          "quickOpponent"};
    return keys.contains(key);
}

static void Add(const Json& value, const std::string& place, Json& all) {
    for (auto& [key, member] : value.Members())
        if (!IsPassing(key)) Add(member, place.empty() ? key : place + " " + key, all);
    for (size_t i = 0; i < value.Items().size(); ++i) Add(value[i], place + " " + std::to_string(i), all);
    if (!value.IsList() && !value.IsObject() && value.Int64().value_or(0) < EarliestTime) all[place] = value;
}

Json Holdings::Read() {
    Json all = Json::MakeObject();
    const BackendStandIn& backend = StandIns::Running().backend;
    Add(backend.world.ReadPlayer(backend.UserId()), "", all);
    return all;
}

std::string Holdings::Differences(const Json& wanted, const Json& held) {
    std::string lines;
    auto tell = [&](const std::string& place) {
        lines += place + " is " + held[place].ToText() + " instead of " + wanted[place].ToText() + "\n";
    };
    for (auto& [place, value] : wanted.Members())
        if (held[place] != value) tell(place);
    for (auto& [place, value] : held.Members())
        if (!wanted.Has(place)) tell(place);
    return lines;
}

bool Holdings::HasChanged(const Json& before, const Json& after, const Json& held) {
    if (before["id"] != after["id"]) return held["id"] != before["id"]; // new ones are drawn by chance
    bool hasChanged = false;
    for (const Json* side : {&before, &after})
        for (auto& [place, value] : side->Members())
            if (before[place] != after[place]) {
                if (held[place] != after[place]) return false;
                hasChanged = true;
            }
    return hasChanged;
}
