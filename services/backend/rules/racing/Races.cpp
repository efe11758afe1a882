#include "services/backend/rules/racing/Races.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Onboarding.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/racing/Pace.h"
#include "services/backend/rules/racing/Rivals.h"
#include <algorithm>
#include <cmath>

static constexpr int64_t Grace = 3 * Minute;         // for runs that have started before the end
static constexpr int64_t ComebackWait = 40 * Minute; // from a first run until a friend tries to beat it
static constexpr size_t NormalRaces = 3;

static const Json& Entries(const World& world) { return world.store.Read("races")["entries"]; }
static Json& EditEntries(World& world) { return world.store.Edit("races")["entries"]; }

static bool IsOver(const Json& race) { return Flag(race, "is_closed"); }

static Json* FindEntry(Json& entries, const std::string& id) {
    for (Json& entry : entries.EditItems())
        if (IdOf(std::as_const(entry)["race"]) == id) return &entry;
    return nullptr;
}

static void Rank(Json& race) {
    Json::List& entrants = race["participants"].EditItems();
    std::ranges::stable_sort(entrants, {}, [](const Json& entrant) {
        return std::pair(Flag(entrant, "disqualified"), Rivals::ResultOf(entrant));
    });
    for (size_t place = 0; place < entrants.size(); ++place)
        entrants[place]["reward"]["toolbox_id"] = place == 0 ? 2 : place < 3 ? 1 : -1;
}

static void SetField(const World& world, Json& race, int64_t division) {
    race["participants"] = Rivals::Field(world, race, division);
    Rank(race);
}

// What friends are told of the entrant's last race.
static Json AsActivity(const Json& race, const std::string& playerId, int64_t now) {
    const Json* entrant = FindBy(race["participants"], "player_id", playerId);
    return {{"socialType", "RACE"},
            {"raceName", race["name"]},
            {"raceKey", race["track_key"]},
            {"racePosition", int64_t(entrant - race["participants"].Items().data())},
            {"timeStamp", now}};
}

static void NoteMadeUpRun(World& world, const Json& race, const std::string& playerId) {
    world.store.Edit("races")["lastRuns"][playerId] = AsActivity(race, playerId, world.Now());
}

const Json& Races::LastRunOfMadeUp(const World& world, const std::string& playerId) {
    return world.store.Read("races")["lastRuns"][playerId];
}

static Json MakeRace(World& world, const Json& plan, int64_t start) {
    Json& races = world.store.Edit("races");
    Add(races, "opened", 1);
    std::string id = TextOf(plan, "name") + "_" + std::to_string(Whole(races, "opened"));
    bool isSpecial = plan.Has("special");
    Json race = Pace::CourseOf(plan);
    race["_id"] = AsId(id);
    race["name"] = plan["name"];
    race["tier"] = 0;
    race["is_closed"] = false;
    race["car_progression"] = world.content.races["partsPerRun"][isSpecial ? "specialRace" : "race"];
    race["start_time"] = start;
    race["end_time"] = start + Whole(plan, "openHours") * Hour;
    for (const char* need :
         {"unikey", "prime_tag", "secondary_tag", "excl_unikey", "excl_prime_tag", "excl_secon_tags"})
        race[need] = plan["needs"].Has(need) ? plan["needs"][need] : Json::MakeList();
    SetField(world, race, 0);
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

// Of the races that open together a player hears of one: the special one, if he may enter it.
static void TellOpenedRaces(World& world) {
    const Json *normal = nullptr, *special = nullptr;
    for (Json& entry : EditEntries(world).EditItems()) {
        if (Flag(entry, "isTold") || Whole(entry["race"], "start_time") > world.Now()) continue;
        entry["isTold"] = true;
        const Json& race = entry["race"];
        if (!IsOver(race)) (TextOf(race, "special").empty() ? normal : special) = &race;
    }
    if (!normal && !special) return;
    double leastLevel = world.content.Setting("race", "special_race_min_player_level", 3);
    for (const std::string& document : world.store.Names("player-")) {
        const Json& player = world.store.Read(document);
        bool hasSpecials = double(Progression::LevelOf(world.content, Whole(player, "xp"))) >= leastLevel;
        const Json* race = special && hasSpecials ? special : normal;
        if (race && Onboarding::IsOver(player)) TellRaceOpened(world, player, *race);
    }
}

static void Open(World& world, Json race) {
    for (const Json& entrant : std::as_const(race)["participants"].Items())
        if (FindBy(world.content.madeUpPlayers, "id", entrant["player_id"]))
            NoteMadeUpRun(world, race, TextOf(entrant, "player_id"));
    EditEntries(world).Add({{"race", std::move(race)},
                            {"started", Json::MakeObject()},
                            {"comebacks", Json::MakeObject()},
                            {"isTold", false}});
}

static void DropGhost(World& world, const Json& entrant) {
    if (std::string ghost = TextOf(entrant, "ghost_upload_id"); !ghost.empty()) world.dropGhost(ghost);
}

static bool IsRealEntrant(const Json& entrant) { return !Flag(entrant, "fake"); }

static void Close(World& world, Json& entry, std::vector<std::string>& entrants) {
    Json& race = entry["race"];
    race["is_closed"] = true;
    Rank(race);
    const Json::List& ranking = std::as_const(race)["participants"].Items();
    for (size_t place = 0; place < ranking.size(); ++place) {
        if (!IsRealEntrant(ranking[place])) continue;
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

static void CloseDueRaces(World& world) {
    int64_t now = world.Now();
    std::vector<std::string> entrants;
    for (Json& entry : EditEntries(world).EditItems()) {
        const Json& race = std::as_const(entry)["race"];
        int64_t end = Whole(race, "end_time");
        if (Flag(race, "is_closed") || now < end) continue;
        if (std::as_const(entry)["started"].Size() > 0 && now < end + Grace) continue;
        Close(world, entry, entrants);
    }
    for (const std::string& id : entrants) { // one message for all races that close together
        Json text = world.content.PushedText("races_closed", TextOf(world.ReadPlayer(id), "language"));
        world.pushes.push_back(
            {id,
             {{{"key", "races_closed"}}, TextOf(text, "title"), TextOf(text, "subtitle"), "races_closed"}});
    }
}

// Closed races are kept until everybody who entered has collected the reward.
static void DropFinishedRaces(World& world) {
    std::erase_if(EditEntries(world).EditItems(), [&](const Json& entry) {
        const Json::List& entrants = entry["race"]["participants"].Items();
        if (!Flag(entry["race"], "is_closed") || std::ranges::any_of(entrants, [&](const Json& entrant) {
                return IsRealEntrant(entrant) && !Flag(entrant["reward"], "is_collected") &&
                       !world.ReadPlayer(TextOf(entrant, "player_id")).IsNull();
            }))
            return false;
        for (const Json& entrant : entrants) DropGhost(world, entrant);
        return true;
    });
}

static void OpenMissingRaces(World& world) {
    int64_t now = world.Now();
    const Json::List& plans = world.content.races["races"].Items();
    auto isListed = [&](const Json& plan) {
        return std::ranges::any_of(Entries(world).Items(), [&](const Json& entry) {
            return !IsOver(entry["race"]) && entry["race"]["name"] == plan["name"];
        });
    };
    auto countOpen = [&] {
        return std::ranges::count_if(Entries(world).Items(), [](const Json& entry) {
            return !IsOver(entry["race"]) && TextOf(entry["race"], "special").empty();
        });
    };
    for (size_t tries = 0; size_t(countOpen()) < NormalRaces && tries < plans.size(); ++tries) {
        Json& races = world.store.Edit("races");
        const Json& plan = plans[size_t(Whole(races, "turn")) % plans.size()];
        Add(races, "turn", 1);
        if (!isListed(plan)) Open(world, MakeRace(world, plan, now));
    }
}

// One after the other, each announced as soon as the one before has closed. The turns go on while nobody
// plays.
static void OpenSpecialRace(World& world) {
    const Json::List& plans = world.content.races["specialRaces"].Items();
    auto isSpecial = [](const Json& entry) {
        return !IsOver(entry["race"]) && !TextOf(entry["race"], "special").empty();
    };
    if (plans.empty() || std::ranges::any_of(Entries(world).Items(), isSpecial)) return;
    Json& races = world.store.Edit("races");
    int64_t now = world.Now();
    for (bool isOpened = false; !isOpened;) {
        const Json& plan = plans[size_t(Whole(races, "specialTurn")) % plans.size()];
        int64_t start = Whole(races, "nextSpecialStart", now + Hour);
        Add(races, "specialTurn", 1);
        races["nextSpecialStart"] = start + Whole(plan, "daysToNext", 1) * DayLength;
        isOpened = now < start + Whole(plan, "openHours") * Hour;
        if (isOpened) Open(world, MakeRace(world, plan, start));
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
    for (Json& entry : EditEntries(world).EditItems())
        for (auto& [playerId, due] : entry["comebacks"].EditMembers()) {
            if (due == Json(0) || due.Int64() > world.Now()) continue;
            due = 0;
            Json& race = entry["race"];
            if (world.Now() >= Whole(race, "end_time")) continue;
            std::string by = Rivals::Overtake(world, race, Whole(entry, "division"), playerId);
            if (by.empty()) continue;
            Rank(race);
            NoteMadeUpRun(world, race, by);
            TellTimeBeaten(world, race, playerId, by);
        }
}

void Races::Update(World& world) {
    RunDueComebacks(world);
    CloseDueRaces(world);
    DropFinishedRaces(world);
    OpenMissingRaces(world);
    OpenSpecialRace(world);
    TellOpenedRaces(world);
}

int64_t Races::NextChange(const World& world) {
    if (Entries(world).IsNull()) return 0;
    int64_t next = INT64_MAX;
    for (const Json& entry : Entries(world).Items()) {
        if (IsOver(entry["race"])) continue;
        next = std::min(next, Whole(entry["race"], Flag(entry, "isTold") ? "end_time" : "start_time"));
        for (auto& [playerId, due] : entry["comebacks"].Members())
            if (due != Json(0)) next = std::min(next, due.Int64().value());
    }
    return next;
}

const Json& Races::Find(const World& world, const std::string& id) {
    for (const Json& entry : Entries(world).Items())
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
    for (Json& entrant : copy["participants"].EditItems())
        entrant["is_fb_friend"] =
            Friends::AreFriends(call.world, call.playerId, TextOf(entrant, "player_id"));
    return copy;
}

static const Json* EntrantOf(const Json& race, const std::string& playerId) {
    return FindBy(race["participants"], "player_id", playerId);
}

static int64_t DivisionOf(const Call& call) {
    return Whole(Races::Performance(call.Game(), Real(call.player, "divisionPoints")), "score_rank");
}

// The rivals drive at the pace of the division of whoever looks at a race, until an account has started in
// it.
static void MatchFields(Call& call) {
    int64_t division = DivisionOf(call);
    auto isUnmatched = [&](const Json& entry) {
        auto isAccount = [&](const Json& entrant) {
            return IsRealEntrant(entrant) && !FindBy(call.Game().madeUpPlayers, "id", entrant["player_id"]);
        };
        return Whole(entry, "division") != division && entry["started"].Size() == 0 &&
               std::ranges::none_of(entry["race"]["participants"].Items(), isAccount);
    };
    if (std::ranges::none_of(Entries(call.world).Items(), isUnmatched)) return;
    for (Json& entry : EditEntries(call.world).EditItems())
        if (isUnmatched(entry)) {
            SetField(call.world, entry["race"], division);
            entry["division"] = division;
        }
}

Json Races::GetList(Call& call) {
    MatchFields(call);
    std::vector<const Json*> races;
    for (const Json& entry : Entries(call.world).Items()) {
        const Json* entrant = EntrantOf(entry["race"], call.playerId);
        if (!IsOver(entry["race"]) || (entrant && !Flag((*entrant)["reward"], "is_collected")))
            races.push_back(&entry["race"]);
    }
    std::ranges::stable_sort(
        races, {}, [](const Json* race) { return std::pair(!IsOver(*race), Whole(*race, "end_time")); });
    Json list = Json::MakeList();
    for (const Json* race : races) list.Add(ForPlayer(call, *race));
    return {{"data", std::move(list)}};
}

static Json& FindOpenEntry(Call& call, const std::string& id, bool isKnownRun = false) {
    Json* entry = FindEntry(EditEntries(call.world), id);
    if (!entry) throw Refusal("NoRaceFound");
    const Json& race = std::as_const(*entry)["race"];
    if (call.now < Whole(race, "start_time")) throw Refusal("RaceNotOpened");
    if (IsOver(race) && !isKnownRun) throw Refusal("RaceIsClosed");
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

Json Races::Participate(Call& call) {
    std::string raceId = call.Text("race_id"), carId = call.Text("car_id");
    double time = call.Real("time");
    if (!(time > 0)) throw Refusal("InvalidRequest", "time");
    // A run whose answer was lost comes again with the same values, perhaps when the race is over.
    const Json& lastRun = std::as_const(call.player)["raceRuns"][raceId];
    // A new one may be just as fast, but then its time has passed since a new start.
    bool isDrivenAnew = lastRun.Has("restart") && double(call.now - Whole(lastRun, "restart")) >= time * 1000;
    bool isKnownRun = !isDrivenAnew && lastRun["car"] == Json(carId) && lastRun["time"] == Json(time);
    Json& entry = FindOpenEntry(call, raceId, isKnownRun);
    if (!entry["comebacks"].Has(call.playerId)) entry["comebacks"][call.playerId] = call.now + ComebackWait;
    Json& race = entry["race"];
    Json& car = Cars::Find(call, carId);
    if (!Cars::MeetsRequirements(race, call.Game().UnicarOf(car))) throw Refusal("CarNotAllowed");
    entry["started"].Remove(call.playerId);

    Json& run = call.player["raceRuns"][raceId];
    if (!isKnownRun) {
        bool isFirst = run["count"].IsNull();
        run = {{"car", carId}, {"time", time}, {"count", Whole(run, "count") + 1}};
        Cars::Drive(call, car, Kilometres(call.Game(), race["track_key"], Real(race, "laps")),
                    Whole(race, "car_progression"));
        Add(car["history"], "races_driven", 1);
        if (isFirst) {
            Add(car["history"], "unique_races_driven", 1);
            Add(call.player["stats"], "races_total", 1);
        }
        Progression::AddXp(call, Whole(call.Game().account["xp"], "race"));
        CountRun(call);
    }

    Json* entrant = FindBy(race["participants"], "player_id", call.playerId);
    if (!entrant) {
        race["participants"].Add({{"player_id", call.playerId},
                                  {"disqualified", false},
                                  {"is_fb_friend", false},
                                  {"fake", false},
                                  {"reward", {{"is_collected", false}, {"toolbox_id", -1}}}});
        entrant = &race["participants"].EditItems().back();
    }
    (*entrant)["times_participated"] = run["count"];
    bool isBest = Real(*entrant, "time", INFINITY) >= time;
    if (isBest && !isKnownRun) {
        (*entrant)["time"] = time;
        (*entrant)["car_id"] = carId;
        (*entrant)["car"] = car;
        (*entrant)["player"] = Friends::Describe(call.world, call.playerId);
        (*entrant)["press_percent"] = call.Real("press_percent");
        DropGhost(call.world, *entrant); // the recording of a slower run no longer fits
        (*entrant)["ghost_upload_id"] = "";
    }
    Rank(race);
    call.player["social"] = AsActivity(race, call.playerId, call.now);
    Json answer{{"data", ForPlayer(call, race)}, {"xp", call.Game().account["xp"]["race"]}, {"car", car}};
    if (isBest) answer["ghost_url"] = call.world.makeGhostAddress(call.playerId, raceId);
    return answer;
}

void Races::SetGhost(World& world, const std::string& playerId, const std::string& raceId,
                     const std::string& uploadId) {
    Json* entry = FindEntry(EditEntries(world), raceId);
    Json* entrant = entry ? FindBy((*entry)["race"]["participants"], "player_id", playerId) : nullptr;
    if (!entrant) return world.dropGhost(uploadId);
    DropGhost(world, *entrant);
    (*entrant)["ghost_upload_id"] = uploadId;
}

void Races::Forget(World& world, const std::string& playerId) {
    for (Json& entry : EditEntries(world).EditItems())
        std::erase_if(entry["race"]["participants"].EditItems(), [&](const Json& entrant) {
            if (entrant["player_id"] != Json(playerId)) return false;
            DropGhost(world, entrant);
            return true;
        });
}

Json Races::Performance(const Content& content, double points) {
    int64_t division = 0;
    double sum = 0;
    for (const Json& entry : content.settings["settings_backend"]["Divisions"]["Divisions"].Items()) {
        division = Whole(entry, "Number");
        sum += Real(entry, "DivisionPoints");
        if (points < sum) break;
    }
    return {{"rank", division}, {"score", points}, {"p_score", points}, {"score_rank", division}};
}

int64_t Races::RankOf(const Call& call) {
    return Whole(Performance(call.Game(), Real(call.player, "divisionPoints")), "rank");
}

Json Races::CollectReward(Call& call) {
    Json* entry = FindEntry(EditEntries(call.world), call.Text("race_id"));
    if (!entry) throw Refusal("NoRaceFound");
    Json& race = (*entry)["race"];
    Json* entrant = FindBy(race["participants"], "player_id", call.playerId);
    if (!entrant || !IsOver(race)) throw Refusal("RaceNotClosed");
    Json& reward = (*entrant)["reward"];
    if (Flag(reward, "is_collected")) throw Refusal("AlreadyCollected");
    reward["is_collected"] = true;
    reward["collected_at"] = call.now;
    Achievements::Count(call, "RaceRewardClaimed");

    double points = Real(call.player, "divisionPoints");
    int64_t division = DivisionOf(call);
    Json granted = Json::MakeObject();
    if (int64_t toolbox = Whole(reward, "toolbox_id"); toolbox > 0) {
        const Json& divisions = call.Game().settings["settings_backend"]["Divisions"];
        granted["toolboxId"] = toolbox;
        granted["toolbox"] =
            Rewards::OpenToolbox(call, toolbox, division * Whole(divisions, "DivisionBoostPercentage"));
    }

    // By fifths of the field, from +4 for the first to -4 for the last.
    int64_t change = -2;
    if (!Flag(*entrant, "disqualified")) {
        const Json::List& field = race["participants"].Items();
        double place = double(entrant - field.data()), fifth = double(field.size()) / 5;
        int part = 1;
        while (part < 5 && place > fifth * part) ++part;
        change = 6 - 2 * part;
    }
    change = std::max(change, int64_t(-points)); // never below 0
    Json after = Performance(call.Game(), points + double(change));
    call.player["divisionPoints"] = points + double(change);
    Achievements::Reach(call, "DivisionReached", Real(after, "score_rank"));
    call.player["raceRuns"].Remove(IdOf(race));
    return {
        {"reward", std::move(granted)},
        {"score_differnce",
         {{"diff", change}, {"new_player_rank", after["score_rank"]}, {"start_points", int64_t(points)}}}};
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
    Json race = MakeRace(call.world, call.Game().races["races"][0], call.now - DayLength);
    race["is_closed"] = true;
    Json winner = Rivals::Faceless(call.playerId, 1);
    winner["fake"] = false;
    winner["player"] = Friends::Describe(call.world, call.playerId);
    race["participants"].Add(std::move(winner));
    Rank(race);
    Open(call.world, std::move(race));
}
