#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Rewards.h"

static const char* const StepRewards = "unclaimedSteps";
static const char* const LevelRewards = "unclaimedLevelRewards";

// The game's data writes "Greens", a player's reward "greens".
static Json PlayerRewards(const Json& group) {
    Json rewards = Json::MakeList();
    for (const Json& definition : group["Rewards"].Items()) {
        Json reward = Json::MakeObject();
        for (auto& [key, value] : definition.Members())
            reward[char(std::tolower(key[0])) + key.substr(1)] = value;
        reward["claimed"] = false;
        rewards.Add(std::move(reward));
    }
    return {{"step", group["Step"]}, {"rewards", std::move(rewards)}};
}

int64_t Progression::LevelOf(const Content& content, int64_t xp) {
    const Json::List& levels = content.levels["data"].Items();
    int64_t level = 0;
    while (level + 1 < int64_t(levels.size()) && xp >= Whole(levels[level], "Total_xp")) ++level;
    return level;
}

int64_t Progression::ShownLevel(const Content& content, const Json& player) {
    const Json& waiting = player[LevelRewards];
    return waiting.Size() ? Whole(waiting[0], "step") : LevelOf(content, Whole(player, "xp"));
}

void Progression::AddXp(Call& call, int64_t amount) {
    const Json::List& levels = call.Game().levels["data"].Items();
    int64_t before = Whole(call.player, "xp");
    int64_t after = std::min(before + amount, Whole(levels.back(), "Total_xp"));
    auto passes = [&](double mark) { return double(before) < mark && mark <= double(after); };
    for (int64_t i = LevelOf(call.Game(), before); i <= LevelOf(call.Game(), after); ++i) {
        const Json& level = levels[i];
        const Json::List& steps = level["Level_steps"].Items();
        double end = Real(level, "Total_xp"), length = Real(level, "Xp_to_next_level");
        for (size_t step = 0; step < steps.size(); ++step)
            if (passes(end - length + length * double(step + 1) / double(steps.size() + 1)))
                call.player[StepRewards].Add(PlayerRewards(steps[step]));
        if (passes(end)) call.player[LevelRewards].Add(PlayerRewards(level["Level_rewards"]));
    }
    call.player["xp"] = after;
    Achievements::Reach(call, "DriverProgessionLevelReached", double(LevelOf(call.Game(), after)));
}

Json Progression::Record(const Content& content, const Json& player) {
    int64_t xp = Whole(player, "xp"), number = LevelOf(content, xp);
    const Json& level = content.levels["data"][size_t(number)];
    Json steps = Json::MakeList();
    for (const Json& step : level["Level_steps"].Items()) steps.Add(PlayerRewards(step));
    return {{"progression",
             {{"level", number},
              {"xp_to_next_level", level["Xp_to_next_level"]},
              {"total_xp", level["Total_xp"]},
              {"level_steps", std::move(steps)},
              {"level_rewards", PlayerRewards(level["Level_rewards"])}}},
            {"xp", xp},
            {StepRewards, player[StepRewards]},
            {LevelRewards, player[LevelRewards]},
            {"garage_slots", player["garage_slots"]},
            {"workshop_level", player["workshop_level"]},
            {"workshop_unlocks", player["workshop_unlocks"]}};
}

// Credits a reward and answers it as claimed.
static Json Claim(Call& call, Json& reward, int64_t step, int64_t index) {
    if (Flag(reward, "claimed")) throw Refusal("AlreadyClaimed");
    reward["claimed"] = true;
    Json claimed = reward;
    claimed["stepID"] = step;
    claimed["rewardID"] = index;
    Add(call.player, "garage_slots", Whole(claimed, "slots"));
    for (auto [gain, kept] :
         {std::pair("workshop", "workshop_level"), std::pair("unicarIDUnlock", "workshop_unlocks")})
        call.player[kept] = std::max(Whole(call.player, kept), Whole(claimed, gain));
    const Json& won = claimed;
    Json granted = Rewards::Grant(call, {{"greens", won["greens"]},
                                         {"tools", won["tools"]},
                                         {"xp", won["xp"]},
                                         {"toolboxId", won["toolboxID"]},
                                         {"accessoryKey", won["item"]}});
    if (granted.Has("toolbox")) claimed["toolbox"] = granted["toolbox"];
    return claimed;
}

static void DropClaimed(Json& groups) {
    std::erase_if(groups.EditItems(),
                  [](const Json& group) { return !FindBy(group["rewards"], "claimed", false); });
}

static Json ClaimOne(Call& call, const char* kind) {
    int64_t step = call.Whole("step"), index = call.Whole("reward");
    Json groups = call.player[kind]; // a claim may add to the account's own list
    Json* group = FindBy(groups, "step", step);
    if (!group || index < 0 || index >= int64_t((*group)["rewards"].Size())) throw Refusal("NothingToClaim");
    Json claimed = Claim(call, (*group)["rewards"].EditItems()[index], step, index);
    Json& kept = call.player[kind];
    *FindBy(kept, "step", step) = *group;
    DropClaimed(kept);
    return {{"step", step}, {"rewards", Json::List{std::move(claimed)}}};
}

static Json ClaimAll(Call& call, const char* kind) {
    Json claimed = Json::MakeList();
    Json groups = std::exchange(call.player[kind], Json::MakeList());
    for (Json& group : groups.EditItems()) {
        Json::List& rewards = group["rewards"].EditItems();
        for (size_t i = 0; i < rewards.size(); ++i)
            if (!Flag(rewards[i], "claimed"))
                claimed.Add(Claim(call, rewards[i], Whole(group, "step"), int64_t(i)));
    }
    return claimed;
}

Json Progression::CollectStep(Call& call) { return ClaimOne(call, StepRewards); }
Json Progression::CollectLevel(Call& call) { return ClaimOne(call, LevelRewards); }

Json Progression::CollectAll(Call& call) {
    Json steps = ClaimAll(call, StepRewards);
    return {{"data", {{"stepRewards", std::move(steps)}, {"levelRewards", ClaimAll(call, LevelRewards)}}}};
}

Json Progression::Reset(Call& call) {
    if (!Flag(call.player["player_debug"], "can_open_debug")) throw Refusal("OnlyForDebugPlayers");
    const Json& start = call.Game().account["newAccount"];
    call.player["xp"] = start["xp"];
    call.player["workshop_level"] = start["workshopLevel"];
    call.player["workshop_unlocks"] = start["workshopUnlocks"];
    call.player["garage_slots"] = 0;
    call.player[StepRewards] = Json::MakeList();
    call.player[LevelRewards] = Json::MakeList();
    return {};
}
