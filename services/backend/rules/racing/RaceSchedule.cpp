#include "services/backend/rules/racing/RaceSchedule.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Onboarding.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/racing/Pace.h"
#include "services/backend/rules/racing/RaceBook.h"
#include "services/backend/rules/racing/Rivals.h"
#include <algorithm>

static constexpr size_t NormalRaces = 3;

// For runs that have started before the end.
static int64_t GraceOf(const Json& race) { return (2 + Whole(race, "laps")) * Minute; }

Json RaceSchedule::MakeRace(World& world, const Json& plan, int64_t start) {
    Json& races = world.store.Edit("races");
    Add(races, "opened", 1);
    std::string id = TextOf(plan, "name") + "_" + std::to_string(Whole(races, "opened"));
    const Json& parts = world.content.races["partsPerRun"][plan.Has("special") ? "specialRace" : "race"];
    Json race = Pace::CourseOf(plan);
    race["_id"] = AsId(id);
    race["name"] = plan["name"];
    race["tier"] = 0;
    race["is_closed"] = false;
    race["car_progression"] = plan.Has("partsPerRun") ? plan["partsPerRun"] : parts;
    race["start_time"] = start;
    race["end_time"] = start + Whole(plan, "openHours") * Hour;
    for (const char* need :
         {"unikey", "prime_tag", "secondary_tag", "excl_unikey", "excl_prime_tag", "excl_secon_tags"})
        race[need] = plan["needs"].Has(need) ? plan["needs"][need] : Json::MakeList();
    RaceBook::SetField(world, race, 0);
    return race;
}

static void TellRaceOpened(World& world, const Json& player, const Json& race) {
    Json text = world.content.PushedText("race_opened", TextOf(player, "language"), TextOf(race, "name"));
    world.pushes.push_back({TextOf(player, "id"),
                            {{{"key", "race_opened"}, {"deeplink", "race/" + IdOf(race)}},
                             TextOf(text, "title"),
                             TextOf(text, "subtitle"),
                             ""}});
}

// Of the races that open together a player hears of one: the special one, if he may enter it. Whoever was
// just called to the races for a prize sees them there.
static void TellOpenedRaces(World& world, const std::vector<std::string>& calledPlayers) {
    const Json *normal = nullptr, *special = nullptr;
    for (Json& entry : RaceBook::EditEntries(world).EditItems()) {
        if (Flag(entry, "isTold") || Whole(entry["race"], "start_time") > world.Now()) continue;
        entry["isTold"] = true;
        const Json& race = entry["race"];
        if (!RaceBook::IsOver(race)) (TextOf(race, "special").empty() ? normal : special) = &race;
    }
    if (!normal && !special) return;
    double leastLevel = world.content.Setting("race", "special_race_min_player_level", 3);
    for (const std::string& document : world.store.Names("player-")) {
        const Json& player = world.store.Read(document);
        bool hasSpecials = double(Progression::ShownLevel(world.content, player)) >= leastLevel;
        const Json* race = special && hasSpecials ? special : normal;
        bool isCalled = std::ranges::count(calledPlayers, TextOf(player, "id")) > 0;
        if (race && !isCalled && Onboarding::IsOver(player)) TellRaceOpened(world, player, *race);
    }
}

void RaceSchedule::Open(World& world, Json race) {
    for (const Json& entrant : std::as_const(race)["participants"].Items())
        if (FindBy(world.content.madeUpPlayers, "id", entrant["player_id"]))
            RaceBook::NoteMadeUpRun(world, race, TextOf(entrant, "player_id"));
    RaceBook::EditEntries(world).Add({{"race", std::move(race)},
                                      {"started", Json::MakeObject()},
                                      {"comebacks", Json::MakeObject()},
                                      {"isTold", false}});
}

static void Close(World& world, Json& entry, std::vector<std::string>& entrants) {
    Json& race = entry["race"];
    race["is_closed"] = true;
    RaceBook::Rank(race);
    const Json::List& ranking = std::as_const(race)["participants"].Items();
    for (size_t place = 0; place < ranking.size(); ++place) {
        if (!RaceBook::IsRealEntrant(ranking[place])) continue;
        std::string id = TextOf(ranking[place], "player_id");
        if (world.ReadPlayer(id).IsNull()) continue;
        Json& player = world.Player(id);
        if (place == 0) Add(player["stats"], "races_won", 1);
        if (Json* car = FindBy(player["cars"], "_id", AsId(TextOf(ranking[place], "car_id")));
            car && place < 3)
            Add((*car)["history"], "pos" + std::to_string(place), 1);
        if (std::ranges::find(entrants, id) == entrants.end()) entrants.push_back(id);
    }
}

// The players whom it has told of it.
static std::vector<std::string> CloseDueRaces(World& world) {
    int64_t now = world.Now();
    std::vector<std::string> entrants;
    for (Json& entry : RaceBook::EditEntries(world).EditItems()) {
        const Json& race = std::as_const(entry)["race"];
        int64_t end = Whole(race, "end_time");
        if (RaceBook::IsOver(race) || now < end) continue;
        if (std::as_const(entry)["started"].Size() > 0 && now < end + GraceOf(race)) continue;
        Close(world, entry, entrants);
    }
    for (const std::string& id : entrants) { // one message for all races that close together
        Json text = world.content.PushedText("races_closed", TextOf(world.ReadPlayer(id), "language"));
        world.pushes.push_back(
            {id,
             {{{"key", "races_closed"}}, TextOf(text, "title"), TextOf(text, "subtitle"), "races_closed"}});
    }
    return entrants;
}

// Closed races are kept until everybody who entered has collected the reward.
static void DropFinishedRaces(World& world) {
    std::erase_if(RaceBook::EditEntries(world).EditItems(), [&](const Json& entry) {
        const Json::List& entrants = entry["race"]["participants"].Items();
        if (!RaceBook::IsOver(entry["race"]) || std::ranges::any_of(entrants, [&](const Json& entrant) {
                return RaceBook::IsRealEntrant(entrant) && !Flag(entrant["reward"], "is_collected") &&
                       !world.ReadPlayer(TextOf(entrant, "player_id")).IsNull();
            }))
            return false;
        for (const Json& entrant : entrants) RaceBook::DropGhost(world, entrant);
        return true;
    });
}

static void OpenMissingRaces(World& world) {
    int64_t now = world.Now();
    const Json::List& plans = world.content.races["races"].Items();
    auto isListed = [&](const Json& plan) {
        return std::ranges::any_of(RaceBook::Entries(world).Items(), [&](const Json& entry) {
            return !RaceBook::IsOver(entry["race"]) && entry["race"]["name"] == plan["name"];
        });
    };
    auto countOpen = [&] {
        return std::ranges::count_if(RaceBook::Entries(world).Items(), [](const Json& entry) {
            return !RaceBook::IsOver(entry["race"]) && TextOf(entry["race"], "special").empty();
        });
    };
    for (size_t tries = 0; size_t(countOpen()) < NormalRaces && tries < plans.size(); ++tries) {
        Json& races = world.store.Edit("races");
        const Json& plan = plans[size_t(Whole(races, "turn")) % plans.size()];
        Add(races, "turn", 1);
        if (!isListed(plan)) RaceSchedule::Open(world, RaceSchedule::MakeRace(world, plan, now));
    }
}

// One after the other, each announced as soon as the one before has closed. The turns go on while nobody
// plays.
static void OpenSpecialRace(World& world) {
    const Json::List& plans = world.content.races["specialRaces"].Items();
    auto isSpecial = [](const Json& entry) {
        return !RaceBook::IsOver(entry["race"]) && !TextOf(entry["race"], "special").empty();
    };
    if (plans.empty() || std::ranges::any_of(RaceBook::Entries(world).Items(), isSpecial)) return;
    Json& races = world.store.Edit("races");
    int64_t now = world.Now();
    for (bool isOpened = false; !isOpened;) {
        const Json& plan = plans[size_t(Whole(races, "specialTurn")) % plans.size()];
        int64_t start = Whole(races, "nextSpecialStart", now + Hour);
        Add(races, "specialTurn", 1);
        races["nextSpecialStart"] = start + Whole(plan, "daysToNext", 1) * DayLength;
        isOpened = now < start + Whole(plan, "openHours") * Hour;
        if (isOpened) RaceSchedule::Open(world, RaceSchedule::MakeRace(world, plan, start));
    }
}

static void TellTimeBeaten(World& world, const Json& race, const std::string& playerId,
                           const std::string& by) {
    Json text =
        world.content.PushedText("race_time_beaten", TextOf(world.ReadPlayer(playerId), "language"),
                                 TextOf(race, "name"), TextOf(Friends::Describe(world, by), "displayName"));
    world.pushes.push_back({playerId,
                            {{{"key", "race_time_beaten"}, {"deeplink", "race/" + IdOf(race)}},
                             TextOf(text, "title"),
                             TextOf(text, "subtitle"),
                             ""}});
}

// Each player's time is challenged once a race. "comebacks" holds when; 0 once it has been.
static void RunDueComebacks(World& world) {
    for (Json& entry : RaceBook::EditEntries(world).EditItems())
        for (auto& [playerId, due] : entry["comebacks"].EditMembers()) {
            if (due == Json(0) || due.Int64() > world.Now()) continue;
            due = 0;
            Json& race = entry["race"];
            if (world.Now() >= Whole(race, "end_time")) continue;
            std::string by = Rivals::Overtake(world, race, Whole(entry, "division"), playerId);
            if (by.empty()) continue;
            RaceBook::Rank(race);
            RaceBook::NoteMadeUpRun(world, race, by);
            TellTimeBeaten(world, race, playerId, by);
        }
}

void RaceSchedule::Update(World& world) {
    RunDueComebacks(world);
    std::vector<std::string> toldPlayers = CloseDueRaces(world);
    DropFinishedRaces(world);
    OpenMissingRaces(world);
    OpenSpecialRace(world);
    TellOpenedRaces(world, toldPlayers);
}

int64_t RaceSchedule::NextChange(const World& world) {
    if (RaceBook::Entries(world).IsNull()) return 0;
    int64_t next = INT64_MAX;
    for (const Json& entry : RaceBook::Entries(world).Items()) {
        if (RaceBook::IsOver(entry["race"])) continue;
        next = std::min(next, Whole(entry["race"], Flag(entry, "isTold") ? "end_time" : "start_time"));
        for (auto& [playerId, due] : entry["comebacks"].Members())
            if (due != Json(0)) next = std::min(next, due.Int64().value());
    }
    return next;
}
