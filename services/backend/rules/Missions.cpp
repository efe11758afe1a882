/*
 * Keeps the player's missions: makes them from the content's templates, counts scanned cars
 * towards them and replaces them when they are completed or skipped. Make turns a template into a
 * mission whose demands are drawn once and then fixed; Start, StartDay and Successor decide which
 * template it gets. CountScan adds a car's id to each open criterion that Wants it, and Complete
 * pays the reward once IsDone finds them all full. All of this works on the list in
 * call.player["missions"].
 */
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include "services/street/SeenCar.h"
#include <algorithm>

// The colours that missions ask for, by the palette's names.
static const Json Colors{{"black", 1},  {"blue", 2},    {"red", 3},    {"white", 4},  {"green", 5},
                         {"yellow", 6}, {"gold", 6},    {"orange", 7}, {"purple", 8}, {"brown", 9},
                         {"gray", 10},  {"silver", 10}, {"sky", 2}};
// The order is part of the stored data, because a mission keeps a tag's place and not its name.
// Moving an entry would change what missions already handed out ask for.
static const Json::List Tags{"GENERAL", "CITY",    "OFFROAD", "SPORT", "MUSCLE",
                             "CARGO",   "VETERAN", "TOURER",  "DUTY"};

// The keys of a reward, and how a mission's fields for them end.
static const std::pair<std::string, std::string> MissionRewardParts[] = {
    {"greens", "Greens"},          {"tools", "Tools"},     {"xp", "Xp"}, {"toolboxId", "Toolbox"},
    {"accessoryKey", "Accessory"}, {"unicarKey", "Unicar"}};

// A template's own id, in the form of a GUID.
static std::string TemplateId(const Json& mission) {
    // Room for 36 characters and the closing zero.
    char id[37];
    // Only the key goes into the hash, so a template has the same id in each call and for each
    // player. Renaming a key cuts the tie to missions already stored.
    uint32_t hash = StableHash("mission " + TextOf(mission, "key"));
    std::snprintf(id, sizeof id, "%08x-0000-4000-8000-%012x", hash, hash);
    return id;
}

// A hash cannot be turned back, so the id of each template is worked out anew and compared. The
// answer is empty if no template has the mission's id.
std::string Missions::KeyOf(const Content& content, const Json& mission) {
    for (const Json& plan : content.missions["missions"].Items())
        if (mission["mission"]["MissionId"] == Json(TemplateId(plan))) return TextOf(plan, "key");
    return "";
}

// A seen car that comes at least as often as if all came alike. Whoever had to wait for a rare one would hold
// up a place for days.
static const Json& DrawCommonType(const Content& content, SeededRandom& random) {
    // A type passes if its weight is at least the average, compared without a division that would
    // round. With weights 10, 5 and 3 the total is 18: 10 * 3 = 30 passes, while 5 * 3 = 15 is
    // drawn again.
    int64_t total = 0;
    for (const Json& type : content.seenCars.Items()) total += Whole(type, "weight");
    while (true)
        if (const Json& type = SeenCar::DrawType(content, random);
            Whole(type, "weight") * int64_t(content.seenCars.Size()) >= total)
            return type;
}

static Json MakeCriterion(const Content& content, const Json& criterion, SeededRandom& random) {
    // The ids gathered in Car_ids are the progress; their number is held against Count.
    Json made{{"Count", criterion["count"]}, {"Car_ids", Json::MakeList()}};
    std::string kind = TextOf(criterion, "kind");
    if (kind == "any") made["IsAnyCar"] = true;
    if (kind == "make") made["Brand"] = DrawCommonType(content, random)["make"];
    if (kind == "unicar") made["Unicar"] = DrawCommonType(content, random)["unicar"];
    // Some names share a number, so a drawn "gold" becomes 6 and a yellow car meets it as well.
    if (kind == "color") made["Color"] = Colors[SeenCar::Draw(content, random).color];
    if (kind == "tag") {
        const Json& type = *content.FindUnicar(TextOf(DrawCommonType(content, random), "unicar"));
        // Counted from 1, so CITY at index 1 becomes 2; Wants takes the 1 off again.
        made["Tag"] = 1 + int(std::ranges::find(Tags, type["Primary_tag"]) - Tags.begin());
    }
    return made;
}

// Count and reward are copied out of the template, so later changes to it leave this mission as it
// was. "_id" is new for each mission, whereas MissionId is shared by those from the same template.
static Json Make(Call& call, const Json& plan, int64_t openTime) {
    SeededRandom random = call.Draw("missions");
    bool isDaily = Flag(plan, "daily");
    Json mission{{"MissionId", TemplateId(plan)}, {"Level", 0},       {"LevelIndex", 0},
                 {"IsDailyCandidate", isDaily},   {"MissionType", 1}, {"Criteria", Json::MakeList()}};
    for (const Json& criterion : plan["criteria"].Items())
        mission["Criteria"].Add(MakeCriterion(call.Game(), criterion, random));
    // "greens" becomes DailyRewardGreens or RewardGreens. Complete builds the same names to read
    // them, so both places must change together.
    for (auto& [key, part] : MissionRewardParts)
        if (plan["reward"].Has(key))
            mission[(isDaily ? "DailyReward" : "Reward") + part] = plan["reward"][key];
    return {{"_id", AsId(call.NewId())}, {"mission", std::move(mission)},
            {"CreatedTime", call.now},   {"OpenTime", openTime},
            {"Skipped", false},          {"isDaily", isDaily}};
}

static const Json& Templates(const Call& call) { return call.Game().missions["missions"]; }

// Begins the list afresh, and keys without a template are passed over. The driver's level is not
// looked at here, unlike in Successor.
void Missions::Start(Call& call) {
    call.player["missions"] = Json::MakeList();
    for (const Json& key : call.Game().account["newAccount"]["missions"].Items())
        if (const Json* plan = FindBy(Templates(call), "key", key))
            call.player["missions"].Add(Make(call, *plan, call.now));
}

// Worked out from the criteria each time, not stored. A mission without criteria counts as done
// from the start.
static bool IsDone(const Json& mission) {
    return std::ranges::all_of(mission["mission"]["Criteria"].Items(), [](const Json& criterion) {
        return int64_t(criterion["Car_ids"].Size()) >= Whole(criterion, "Count");
    });
}

// A daily mission that is done stays until it is collected.
void Missions::StartDay(Call& call) {
    Json& missions = call.player["missions"];
    // Meant to run once a day, since each run adds a daily mission. A finished one may thus stand
    // beside the new one.
    std::erase_if(missions.EditItems(),
                  [](const Json& mission) { return Flag(mission, "isDaily") && !IsDone(mission); });
    std::vector<const Json*> plans;
    for (const Json& plan : Templates(call).Items())
        if (Flag(plan, "daily")) plans.push_back(&plan);
    // The templates take turns by day: with three of them, day 20000 gives 20000 % 3 = 2, the
    // third. The check for none also avoids a division by zero.
    if (!plans.empty())
        missions.Add(Make(call, *plans[size_t(World::Day(call.now)) % plans.size()], call.now));
}

// Another mission than those that are there.
static Json Successor(Call& call, int64_t openTime) {
    int64_t level = Progression::LevelOf(call.Game(), Whole(call.player, "xp"));
    std::vector<const Json*> plans;
    for (const Json& plan : Templates(call).Items()) {
        bool isPresent = std::ranges::any_of(call.player["missions"].Items(), [&](const Json& mission) {
            return mission["mission"]["MissionId"] == Json(TemplateId(plan));
        });
        // Complete removes its mission before it comes here, so that template may be drawn again.
        // Replace still has the skipped one in the list, so that one cannot return at once.
        if (!Flag(plan, "daily") && !isPresent && Whole(plan, "fromDriverLevel") <= level)
            plans.push_back(&plan);
    }
    SeededRandom random = call.Draw("missions");
    return Make(call, *plans.at(size_t(random.Next(int(plans.size())))), openTime);
}

bool Missions::Wants(const Content& content, const Json& criterion, const Json& car,
                     const std::string& colorName) {
    // A full criterion takes no more cars, so Car_ids does not grow beyond Count.
    if (int64_t(criterion["Car_ids"].Size()) >= Whole(criterion, "Count")) return false;
    if (Flag(criterion, "IsAnyCar")) return true;
    if (criterion.Has("Brand")) return criterion["Brand"] == car["Brand"];
    if (criterion.Has("Unicar")) return criterion["Unicar"] == car["UniqueCarKey"];
    if (criterion.Has("Color")) return criterion["Color"] == Colors[colorName];
    // Tag is what remains after the other kinds, so a new kind needs its own test above this. A
    // secondary tag is enough here, though MakeCriterion draws primary ones.
    const Json& unicar = content.UnicarOf(car);
    const Json& tag = Tags.at(size_t(Whole(criterion, "Tag") - 1));
    return unicar["Primary_tag"] == tag || Holds(unicar["Secondary_tags"], tag);
}

// One car may count for several missions, and for several criteria of one. Its id is added without
// a search for an earlier one, so each scan should be counted once.
void Missions::CountScan(Call& call, const Json& car, const std::string& colorName) {
    for (Json& mission : call.player["missions"].EditItems()) {
        // Passing over done missions means that CompletedTime below is set only by the scan that
        // fills the last criterion.
        if (Whole(mission, "OpenTime") > call.now || IsDone(mission)) continue;
        for (Json& criterion : mission["mission"]["Criteria"].EditItems())
            if (Wants(call.Game(), criterion, car, colorName)) criterion["Car_ids"].Add(IdOf(car));
        if (IsDone(mission)) mission["CompletedTime"] = call.now;
    }
}

// The successor takes the old mission's place in the list and is open at once, without the wait
// that follows a completed one.
void Missions::Replace(Call& call, const std::string& id) {
    Json* mission = FindBy(call.player["missions"], "_id", AsId(id));
    if (!mission || Flag(*mission, "isDaily") || IsDone(*mission) || Whole(*mission, "OpenTime") > call.now)
        throw Refusal("MissionCannotBeSkipped");
    *mission = Successor(call, call.now);
}

// Missions that are still waiting are included, with their OpenTime.
Json Missions::GetCurrent(Call& call) { return {{"playermissions", call.player["missions"]}}; }

static Json Complete(Call& call) {
    const Json* found =
        FindBy(std::as_const(call.player)["missions"], "_id", AsId(call.Text("playermission_id")));
    if (!found || !IsDone(*found)) throw Refusal("MissionNotDone");
    // A copy, because the removal changes the list that found points into.
    Json done = *found;
    RemoveFirst(call.player["missions"], done);
    const Json& mission = std::as_const(done)["mission"];
    bool isDaily = Flag(done, "isDaily");
    // With minutesToNext at 30, the successor is listed now but counts no scans for half an hour.
    if (!isDaily) // the next daily one comes with the next day
        call.player["missions"].Add(
            Successor(call, call.now + Whole(call.Game().missions, "minutesToNext") * Minute));
    std::string prefix = isDaily ? "DailyReward" : "Reward";
    Json promised;
    for (auto& [key, part] : MissionRewardParts) promised[key] = mission[prefix + part];
    Json reward = Rewards::Grant(call, promised);
    Add(call.player["stats"], "missions_completed", 1);
    Achievements::Count(call, "MissionCompleted");
    // A toolbox and XP are shown by the game, which then has the gains.
    if (!reward.Has("toolbox") && !reward.Has("xp")) call.world.Tell(call.playerId, "update_player");
    return {{"reward", std::move(reward)}};
}

Json Missions::CompleteOrSkip(Call& call) {
    Json answer;
    if (call.Whole("is_skipped")) {
        int64_t price = int64_t(call.Game().Setting("missionv2", "mission_skip_greens_cost", 40));
        // Comes before the payment, so a mission that cannot be skipped is refused before anything
        // is charged.
        Replace(call, call.Text("playermission_id"));
        Rewards::Pay(call, "greens", price, "NotEnoughGreens");
    } else {
        answer = Complete(call);
    }
    // Read last, so that the list already holds the successor.
    answer["new_missions"] = GetCurrent(call);
    return answer;
}
