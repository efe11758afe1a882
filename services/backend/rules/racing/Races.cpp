#include "services/backend/rules/racing/Races.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/racing/Divisions.h"
#include "services/backend/rules/racing/RaceBook.h"
#include "services/backend/rules/racing/RaceSchedule.h"
#include "services/backend/rules/racing/Rivals.h"
#include <algorithm>
#include <cmath>

static constexpr int64_t ComebackWait = 40 * Minute; // from a first run until a friend tries to beat it

const Json& Races::Find(const World& world, const std::string& id) {
    for (const Json& entry : RaceBook::Entries(world).Items())
        if (IdOf(entry["race"]) == id) return entry["race"];
    throw Refusal("NoRaceFound");
}

bool Races::CanBuyCar(const Call& call, const Json& race) {
    return std::ranges::none_of(std::as_const(call.player)["cars"].Items(), [&](const Json& car) {
        return Cars::MeetsRequirements(race, call.Game().UnicarOf(car));
    });
}

static Json ForPlayer(const Call& call, const Json& race) {
    Json copy = race;
    copy["canBuyRequiredCar"] = Races::CanBuyCar(call, race);
    for (Json& entrant : copy["participants"].EditItems()) {
        std::string id = TextOf(entrant, "player_id");
        entrant["is_fb_friend"] = Friends::AreFriends(call.world, call.playerId, id);
        if (RaceBook::IsRealEntrant(entrant)) entrant["player"] = Friends::Describe(call.world, id);
    }
    return copy;
}

static const Json* EntrantOf(const Json& race, const std::string& playerId) {
    return FindBy(race["participants"], "player_id", playerId);
}

// The rivals drive at the pace of the division of whoever looks at a race, until an account has started in
// it.
static void MatchFields(Call& call) {
    int64_t division = Divisions::NumberForRivals(call.Game(), call.player);
    auto isUnmatched = [&](const Json& entry) {
        auto isAccount = [&](const Json& entrant) {
            return RaceBook::IsRealEntrant(entrant) &&
                   !FindBy(call.Game().madeUpPlayers, "id", entrant["player_id"]);
        };
        return Whole(entry, "division") != division && entry["started"].Size() == 0 &&
               std::ranges::none_of(entry["race"]["participants"].Items(), isAccount);
    };
    if (std::ranges::none_of(RaceBook::Entries(call.world).Items(), isUnmatched)) return;
    for (Json& entry : RaceBook::EditEntries(call.world).EditItems())
        if (isUnmatched(entry)) {
            RaceBook::SetField(call.world, entry["race"], division);
            entry["division"] = division;
        }
}

Json Races::GetList(Call& call) {
    MatchFields(call);
    std::vector<const Json*> races;
    for (const Json& entry : RaceBook::Entries(call.world).Items()) {
        const Json* entrant = EntrantOf(entry["race"], call.playerId);
        if (!RaceBook::IsOver(entry["race"]) || (entrant && !Flag((*entrant)["reward"], "is_collected")))
            races.push_back(&entry["race"]);
    }
    std::ranges::stable_sort(races, {}, [](const Json* race) {
        return std::pair(!RaceBook::IsOver(*race), Whole(*race, "end_time"));
    });
    Json list = Json::MakeList();
    for (const Json* race : races) list.Add(ForPlayer(call, *race));
    return {{"data", std::move(list)}};
}

static Json& FindOpenEntry(Call& call, const std::string& id, bool isKnownRun = false) {
    Json* entry = RaceBook::FindEntry(call.world, id);
    if (!entry) throw Refusal("NoRaceFound");
    const Json& race = std::as_const(*entry)["race"];
    if (call.now < Whole(race, "start_time")) throw Refusal("RaceNotOpened");
    if (RaceBook::IsOver(race) && !isKnownRun) throw Refusal("RaceIsClosed");
    return *entry;
}

Json Races::Start(Call& call) {
    Json& entry = FindOpenEntry(call, call.Text("race_id"));
    Json& car = Cars::Find(call, call.Text("car_id"));
    if (Cars::IsOnCooldown(car, call.now)) throw Refusal("CarOnCooldown");
    entry["started"][call.playerId] = call.now;
    if (std::as_const(call.player)["raceRuns"].Has(call.Text("race_id")))
        call.player["raceRuns"][call.Text("race_id")]["restart"] = call.now;
    Cars::StartCooldown(call, car);
    return {};
}

void Races::CountRun(Call& call) {
    std::optional<Json> hits = Json::Parse(call.Text("obstacle_hits"));
    if (!hits || !hits->IsList()) throw Refusal("InvalidRequest", "obstacle_hits");
    int64_t count = 0;
    for (const Json& hit : hits->Items()) count += std::clamp<int64_t>(Whole(hit, "amount"), 0, 1000);
    if (count) Achievements::Count(call, "RaceObstacleHit", double(count));
    Achievements::Reach(call, "SpeedReached", double(call.Whole("top_speed_reached")));
    Achievements::Count(call, "RaceCompleted");
}

double Races::Kilometres(const Content& content, const Json& trackKey, double laps) {
    const Json* track = FindBy(content.tracks["data"], "Key", trackKey);
    return track ? Real(*track, "Length") * laps : 0;
}

// A run whose answer was lost comes again with the same values, perhaps when the race is over. A new one may
// be just as fast, but then its time has passed since a new start.
static bool IsKnownRun(const Call& call, const std::string& raceId, const std::string& carId, double time) {
    const Json& lastRun = std::as_const(call.player)["raceRuns"][raceId];
    bool isDrivenAnew = lastRun.Has("restart") && double(call.now - Whole(lastRun, "restart")) >= time * 1000;
    return !isDrivenAnew && lastRun["car"] == Json(carId) && lastRun["time"] == Json(time);
}

static void CountNewRun(Call& call, const Json& race, Json& car, double time) {
    Json& run = call.player["raceRuns"][IdOf(race)];
    bool isFirst = run["count"].IsNull();
    run = {{"car", call.Text("car_id")}, {"time", time}, {"count", Whole(run, "count") + 1}};
    Cars::Drive(call, car, Races::Kilometres(call.Game(), race["track_key"], Real(race, "laps")),
                Whole(race, "car_progression"));
    Add(car["history"], "races_driven", 1);
    if (isFirst) {
        Add(car["history"], "unique_races_driven", 1);
        Add(call.player["stats"], "races_total", 1);
    }
    Progression::AddXp(call, Whole(call.Game().account["xp"], "race"));
    Races::CountRun(call);
}

static Json& Enter(const Call& call, Json& race) {
    if (Json* entrant = FindBy(race["participants"], "player_id", call.playerId)) return *entrant;
    race["participants"].Add({{"player_id", call.playerId},
                              {"disqualified", false},
                              {"is_fb_friend", false},
                              {"fake", false},
                              {"reward", {{"is_collected", false}, {"toolbox_id", -1}}}});
    return race["participants"].EditItems().back();
}

static void SetBestRun(Call& call, Json& entrant, const Json& car, double time) {
    entrant["time"] = time;
    entrant["car_id"] = call.Text("car_id");
    entrant["car"] = car;
    entrant["press_percent"] = call.Real("press_percent");
    RaceBook::DropGhost(call.world, entrant); // the recording of a slower run no longer fits
    entrant["ghost_upload_id"] = "";
}

Json Races::Participate(Call& call) {
    std::string raceId = call.Text("race_id"), carId = call.Text("car_id");
    double time = call.Real("time");
    if (!(time > 0)) throw Refusal("InvalidRequest", "time");
    bool isKnownRun = IsKnownRun(call, raceId, carId, time);
    Json& entry = FindOpenEntry(call, raceId, isKnownRun);
    if (!entry["comebacks"].Has(call.playerId)) entry["comebacks"][call.playerId] = call.now + ComebackWait;
    Json& race = entry["race"];
    Json& car = Cars::Find(call, carId);
    if (!Cars::MeetsRequirements(race, call.Game().UnicarOf(car))) throw Refusal("CarNotAllowed");
    entry["started"].Remove(call.playerId);

    if (!isKnownRun) CountNewRun(call, race, car, time);
    Json& entrant = Enter(call, race);
    entrant["times_participated"] = call.player["raceRuns"][raceId]["count"];
    bool isBest = Real(entrant, "time", INFINITY) >= time;
    if (isBest && !isKnownRun) SetBestRun(call, entrant, car, time);
    RaceBook::Rank(race);
    call.player["social"] = RaceBook::AsActivity(race, call.playerId, call.now);
    Json answer{{"data", ForPlayer(call, race)}, {"xp", call.Game().account["xp"]["race"]}, {"car", car}};
    if (isBest) answer["ghost_url"] = call.world.makeGhostAddress(call.playerId, raceId);
    return answer;
}

void Races::SetGhost(World& world, const std::string& playerId, const std::string& raceId,
                     const std::string& uploadId) {
    Json* entry = RaceBook::FindEntry(world, raceId);
    Json* entrant = entry ? FindBy((*entry)["race"]["participants"], "player_id", playerId) : nullptr;
    if (!entrant) return world.dropGhost(uploadId);
    RaceBook::DropGhost(world, *entrant);
    (*entrant)["ghost_upload_id"] = uploadId;
}

void Races::Forget(World& world, const std::string& playerId) {
    for (Json& entry : RaceBook::EditEntries(world).EditItems()) {
        for (const char* times : {"started", "comebacks"}) entry[times].Remove(playerId);
        std::erase_if(entry["race"]["participants"].EditItems(), [&](const Json& entrant) {
            if (entrant["player_id"] != Json(playerId)) return false;
            RaceBook::DropGhost(world, entrant);
            return true;
        });
    }
}

// By fifths of the field, from +4 for the first to -4 for the last.
static int64_t PointsFor(const Json& race, const Json& entrant) {
    if (Flag(entrant, "disqualified")) return -2;
    const Json::List& field = race["participants"].Items();
    double place = double(&entrant - field.data()), fifth = double(field.size()) / 5;
    int part = 1;
    while (part < 5 && place > fifth * part) ++part;
    return 6 - 2 * part;
}

Json Races::CollectReward(Call& call) {
    Json* entry = RaceBook::FindEntry(call.world, call.Text("race_id"));
    if (!entry) throw Refusal("NoRaceFound");
    Json& race = (*entry)["race"];
    Json* entrant = FindBy(race["participants"], "player_id", call.playerId);
    if (!entrant || !RaceBook::IsOver(race)) throw Refusal("RaceNotClosed");
    Json& reward = (*entrant)["reward"];
    if (Flag(reward, "is_collected")) throw Refusal("AlreadyCollected");
    reward["is_collected"] = true;
    reward["collected_at"] = call.now;
    Achievements::Count(call, "RaceRewardClaimed");

    double points = Real(call.player, "divisionPoints");
    int64_t division = Divisions::NumberOf(call.Game(), call.player);
    Json granted = Json::MakeObject();
    if (int64_t toolbox = Whole(reward, "toolbox_id"); toolbox > 0) {
        const Json& divisions = call.Game().settings["settings_backend"]["Divisions"];
        granted["toolboxId"] = toolbox;
        granted["toolbox"] =
            Rewards::OpenToolbox(call, toolbox, division * Whole(divisions, "DivisionBoostPercentage"));
    }

    int64_t change = PointsFor(race, *entrant);
    change = std::max(change, int64_t(-points)); // never below 0
    call.player["divisionPoints"] = points + double(change);
    int64_t newDivision = Divisions::NumberOf(call.Game(), call.player);
    Achievements::Reach(call, "DivisionReached", double(newDivision));
    call.player["raceRuns"].Remove(IdOf(race));
    return {{"reward", std::move(granted)},
            {"score_differnce",
             {{"diff", change}, {"new_player_rank", newDivision}, {"start_points", int64_t(points)}}}};
}

Json Races::EndTestDrive(Call& call) {
    double rounds = call.Real("rounds");
    if (!(rounds >= 0 && rounds < 1000)) throw Refusal("InvalidRequest", "rounds");
    Achievements::Count(call, "DistanceDriven", Kilometres(call.Game(), call.Text("track"), rounds));
    Achievements::Tell(call);
    return {};
}

Json Races::FindGhost(Call& call) {
    std::string address = call.world.findGhost(call.Text("uploadId"));
    if (address.empty()) throw Refusal("uploadId", "INVALID");
    return {{"url", address}};
}

void Races::AddWonRace(Call& call) {
    Json race = RaceSchedule::MakeRace(call.world, call.Game().races["races"][0], call.now - DayLength);
    race["is_closed"] = true;
    Json winner = Rivals::Faceless(call.playerId, 1);
    winner["fake"] = false;
    race["participants"].Add(std::move(winner));
    RaceBook::Rank(race);
    RaceSchedule::Open(call.world, std::move(race));
}
