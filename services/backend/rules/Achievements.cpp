#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Rewards.h"

static Json& Progress(Call& call, const Json& id) {
    Json& all = call.player["achievements"];
    if (Json* progress = FindBy(all, "achievement_id", id)) return *progress;
    all.Add({{"achievement_id", id},
             {"player_id", call.playerId},
             {"counter", 0.0},
             {"goals", Json::MakeList()}});
    return all.EditItems().back();
}

static void Move(Call& call, std::string_view category, double amount, double value) {
    for (const Json& achievement : call.Game().achievements["data"].Items()) {
        if (achievement["Category"] != Json(category)) continue;
        const Json& id = achievement["AchievementId"];
        Json& progress = Progress(call, id);
        double before = Real(progress, "counter"), after = std::max(before + amount, value);
        if (after <= before) continue;
        progress["counter"] = after;
        // Told once, with the next account details.
        Json& changes = call.player["achievementChanges"];
        if (Json* change = FindBy(changes, "achievement_id", id))
            (*change)["new_counter"] = after;
        else
            changes.Add({{"achievement_id", id}, {"counter", before}, {"new_counter", after}});
    }
}

void Achievements::Count(Call& call, std::string_view category, double amount) {
    Move(call, category, amount, 0);
}
void Achievements::Reach(Call& call, std::string_view category, double value) {
    Move(call, category, 0, value);
}

void Achievements::Tell(Call& call) {
    if (std::as_const(call.player)["achievementChanges"].Size())
        call.world.Tell(call.playerId, "update_player");
}

Json Achievements::CollectedByGroup(const Content& content, const Json& player) {
    Json groups{{"Managing", 0}, {"Racing", 0}, {"Collecting", 0}, {"Social", 0}};
    for (const Json& achievement : content.achievements["data"].Items())
        if (const Json* progress =
                FindBy(player["achievements"], "achievement_id", achievement["AchievementId"]))
            Add(groups, TextOf(achievement, "Group"), int64_t((*progress)["goals"].Size()));
    return groups;
}

Json Achievements::GetPlayer(Call& call) { return {{"playerAchievements", call.player["achievements"]}}; }

Json Achievements::SetValue(Call& call) {
    std::string category = call.Text("parm");
    // All else is counted here, from what players really do.
    for (const char* counted : {"WorkshopLevelAllVehiclesScanned", "RaceRewardClaimedContinously",
                                "DriverProgressionLevelScrolled"})
        if (category == counted) {
            Reach(call, category, double(call.Whole("parmvalue")));
            return {};
        }
    throw Refusal("NotCountedByTheGame", category);
}

static bool IsComplete(Call& call, const Json& achievementId) {
    const Json* achievement = FindBy(call.Game().achievements["data"], "AchievementId", achievementId);
    return achievement && Progress(call, achievementId)["goals"].Size() == (*achievement)["Goals"].Size();
}

Json Achievements::CollectGoal(Call& call) {
    const Json* achievement =
        FindBy(call.Game().achievements["data"], "AchievementId", call.Text("achievement_id"));
    if (!achievement) throw Refusal("UnknownAchievement");
    const Json* goal = FindBy((*achievement)["Goals"], "AchievementGoalId", call.Text("goal_id"));
    if (!goal) throw Refusal("UnknownGoal");
    const Json& preceding = (*achievement)["PrecedingAchievementId"];
    if (!preceding.IsNull() && !IsComplete(call, preceding)) throw Refusal("AchievementIsLocked");
    Json& progress = Progress(call, (*achievement)["AchievementId"]);
    if (Real(progress, "counter") < Real(*goal, "Value")) throw Refusal("GoalNotReached");
    const Json& goalId = (*goal)["AchievementGoalId"];
    if (FindBy(progress["goals"], "achievement_goal_id", goalId)) throw Refusal("AlreadyCollected");
    progress["goals"].Add({{"achievement_goal_id", goalId}, {"collected_at", call.now}});
    // The game shows an item, but doesn't put it into the inventory.
    if (!TextOf(*goal, "RewardAccessory").empty()) call.world.Tell(call.playerId, "update_player");
    return {{"reward", Rewards::Grant(call, {{"greens", (*goal)["RewardGreens"]},
                                             {"tools", (*goal)["RewardTools"]},
                                             {"xp", (*goal)["RewardXp"]},
                                             {"toolboxId", (*goal)["RewardToolbox"]},
                                             {"accessoryKey", (*goal)["RewardAccessory"]},
                                             {"unicarKey", (*goal)["RewardUnicar"]}})}};
}
