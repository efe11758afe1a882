#include "services/backend/rules/Missions.h"
#include "tools/economy/play/Chores.h"
#include <algorithm>
#include <span>

static void Report(Session& session, const char* category, int64_t value) {
    session.Send("achievement_frontend_parm_value", {{"parm", category}, {"parmvalue", value}});
}

static void CollectPrizes(Session& session) {
    const Json races = session.Send("racelist_get")["data"];
    for (int inARow = 0; const Json& race : races.Items()) {
        if (!Flag(race, "is_closed")) continue;
        const Json prize = session.Send("racelist_collect_reward", {{"race_id", IdOf(race)}});
        bool isWon = race["participants"][0]["player_id"] == session.Account()["id"];
        for (const std::string& which : {std::string(), " " + TextOf(race, "name")}) {
            ++session.deeds["results" + which];
            session.deeds["wins" + which] += isWon;
        }
        session.deeds["podiums"] += prize["reward"].Has("toolbox");
        Report(session, "RaceRewardClaimedContinously", ++inARow);
    }
}

// One that has not been done in two days is given up.
static void CollectMissions(Session& session, const Temper& temper) {
    const Json missions = session.Account()["missions"];
    for (const Json& mission : missions.Items()) {
        std::string key = Missions::KeyOf(session.content, mission);
        Json attributes{{"playermission_id", IdOf(mission)}, {"is_skipped", 0}};
        if (mission.Has("CompletedTime")) {
            session.Do("missions", "mission_v2_complete_and_collect_reward", attributes);
            ++session.deeds["done " + key];
            if (temper.watchesVideos) session.WatchVideo("double_toolbox");
        } else if (session.Now() > Whole(mission, "OpenTime") + 2 * DayLength) {
            session.deeds["given up " + key] += session.WatchVideo("mission_renew", IdOf(mission));
        }
    }
}

// Two types open with each level of the workshop, ten places of the catalogue apart.
static int64_t WorkshopsCompleted(const Session& session) {
    const Json::List& types = session.content.unicars["data"].Items();
    auto missing = std::ranges::find_if_not(
        types, [&](const Json& type) { return Chores::HasOwned(session, type["Uni_key"]); });
    return missing == types.end() ? Whole(types.back(), "Index") / 10 + 1 : Whole(*missing, "Index") / 10;
}

static void CollectDriverRewards(Session& session) {
    size_t waiting =
        session.Account()["unclaimedSteps"].Size() + session.Account()["unclaimedLevelRewards"].Size();
    if (waiting == 0) return;
    session.Send("collect_driver_progression_all");
    session.deeds["rewards"] += int(waiting);
    constexpr int LevelsLookedAhead = 40;
    Report(session, "DriverProgressionLevelScrolled", Chores::LevelOf(session) + LevelsLookedAhead);
    Report(session, "WorkshopLevelAllVehiclesScanned", WorkshopsCompleted(session));
}

static void CollectAchievements(Session& session) {
    const Json& achievements = session.content.achievements["data"];
    auto progressOf = [&](const Json& id) {
        const Json* progress = FindBy(session.Account()["achievements"], "achievement_id", id);
        return progress ? *progress : Json();
    };
    for (const Json& achievement : achievements.Items()) {
        const Json* before = FindBy(achievements, "AchievementId", achievement["PrecedingAchievementId"]);
        if (before && progressOf((*before)["AchievementId"])["goals"].Size() < (*before)["Goals"].Size())
            continue;
        const Json progress = progressOf(achievement["AchievementId"]);
        for (const Json& goal : std::span(achievement["Goals"].Items()).subspan(progress["goals"].Size())) {
            if (Real(progress, "counter") < Real(goal, "Value")) break;
            session.Do(
                "rewards", "achievement_collect_goal",
                {{"achievement_id", achievement["AchievementId"]}, {"goal_id", goal["AchievementGoalId"]}});
            ++session.deeds["goal " + TextOf(goal, "GoogleId")];
        }
    }
}

static void ReadMessages(Session& session) {
    const Json messages = session.Send("get_private_messages", {{"skip", 0}})["data"];
    const Json& stranger = session.content.players["acceptsAfterAMinute"];
    for (const Json& message : messages.Items()) {
        if (message.Has("generic_reward") && !message.Has("collected_at"))
            session.Do("rewards", "collect_private_message_reward", {{"private_message_id", IdOf(message)}});
        if (Flag(message, "is_unseen") &&
            TextOf(message, "message_text").find(TextOf(stranger, "uuid")) != std::string::npos)
            session.Send("friendlist_request_friend", {{"player_uuid", stranger["uuid"]}});
    }
    if (Flag(messages[0], "is_unseen"))
        session.Send("set_latest_seen_private_message", {{"id", IdOf(messages[0])}});
    const Json requests = session.Account()["received"];
    for (const Json& request : requests.Items())
        session.Send("friendlist_accept_request", {{"request_id", request["request_id"]}});
}

void Chores::Collect(Session& session, const Temper& temper) {
    CollectPrizes(session);
    CollectMissions(session, temper);
    CollectDriverRewards(session);
    ReadMessages(session);
    CollectAchievements(session);
}
