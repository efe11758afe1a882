#include "services/backend/rules/racing/RaceBook.h"
#include "services/backend/Values.h"
#include "services/backend/rules/racing/Rivals.h"
#include <algorithm>

const Json& RaceBook::Entries(const World& world) { return world.store.Read("races")["entries"]; }

Json& RaceBook::EditEntries(World& world) { return world.store.Edit("races")["entries"]; }

bool RaceBook::IsOver(const Json& race) { return Flag(race, "is_closed"); }

Json* RaceBook::FindEntry(World& world, const std::string& raceId) {
    for (Json& entry : EditEntries(world).EditItems())
        if (IdOf(std::as_const(entry)["race"]) == raceId) return &entry;
    return nullptr;
}

void RaceBook::Rank(Json& race) {
    Json::List& entrants = race["participants"].EditItems();
    std::ranges::stable_sort(entrants, {}, [](const Json& entrant) {
        return std::pair(Flag(entrant, "disqualified"), Rivals::ResultOf(entrant));
    });
    for (size_t place = 0; place < entrants.size(); ++place)
        entrants[place]["reward"]["toolbox_id"] = place == 0 ? 2 : place < 3 ? 1 : -1;
}

void RaceBook::SetField(const World& world, Json& race, int64_t division) {
    race["participants"] = Rivals::Field(world, race, division);
    Rank(race);
}

Json RaceBook::AsActivity(const Json& race, const std::string& playerId, int64_t now) {
    const Json* entrant = FindBy(race["participants"], "player_id", playerId);
    return {{"socialType", "RACE"},
            {"raceName", race["name"]},
            {"raceKey", race["track_key"]},
            {"racePosition", int64_t(entrant - race["participants"].Items().data())},
            {"timeStamp", now}};
}

void RaceBook::NoteMadeUpRun(World& world, const Json& race, const std::string& playerId) {
    world.store.Edit("races")["lastRuns"][playerId] = AsActivity(race, playerId, world.Now());
}

const Json& RaceBook::LastRunOfMadeUp(const World& world, const std::string& playerId) {
    return world.store.Read("races")["lastRuns"][playerId];
}

void RaceBook::DropGhost(World& world, const Json& entrant) {
    if (std::string ghost = TextOf(entrant, "ghost_upload_id"); !ghost.empty()) world.dropGhost(ghost);
}

bool RaceBook::IsRealEntrant(const Json& entrant) { return !Flag(entrant, "fake"); }
