#include "game/data/player/MVMissionsManager.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include <algorithm>

void MVMissionsManager::SetMissions(const Ptr<MissionCollection>& collection) {
    if (!collection) return;
    if (collection->playermissions.empty()) return;
    missions = collection->playermissions;
    std::ranges::stable_sort(missions, {},
                             [](const Ptr<MVMission>& mission) { return mission->OpenTime.value_or(0); });
    for (auto& mission : missions)
        if (mission->isDaily && mission->gsID().empty()) mission->SetGsID(genericDailyID);
    onMissions.Raise();
}

Ptr<MVMission> MVMissionsManager::GetMissionById(const std::string& missionId) const {
    auto found =
        std::ranges::find(missions, missionId, [](const Ptr<MVMission>& mission) { return mission->gsID(); });
    return found == missions.end() ? nullptr : *found;
}

void MVMissionsManager::RemoveMission(const std::string& missionId) {
    std::erase_if(missions, [&](const Ptr<MVMission>& mission) { return mission->gsID() == missionId; });
}

void MVMissionsManager::AddMission(const Ptr<MVMission>& mission) {
    if (!GetMissionById(mission->gsID())) missions.push_back(mission);
}

static DateTime TimeOrNow(const std::optional<int64_t>& time) {
    return time ? DateTime::FromEpoch(*time) : DateTime::UtcNow();
}

DateTime MVMission::OpenTimeDT() const { return TimeOrNow(OpenTime); }
DateTime MVMission::CreatedTimeDT() const { return TimeOrNow(CreatedTime); }

MissionState MVMission::GetMissionState() const {
    if (!mission) return MissionState::NONE;
    if (isDaily && gsID() == MVMissionsManager::genericDailyID) return MissionState::ACTIVE;
    auto now = MVManagers::Backend().GetCurrentTime();
    if (!isDaily && OpenTime && now < OpenTimeDT()) return MissionState::WAITING;
    bool isDone = std::ranges::all_of(mission->Criteria, [](const PlayerMissionCriterion& criterion) {
        return criterion.Car_ids && int(criterion.Car_ids->size()) == criterion.Count;
    });
    return isDone ? MissionState::DONE : MissionState::ACTIVE;
}

static bool AnyOf(const std::vector<PlayerMissionCriterion>& criteria,
                  bool (*test)(const PlayerMissionCriterion&)) {
    return std::ranges::any_of(criteria, test);
}

std::string MVMission::GetGeneratedName() const {
    auto text = [](const char* key, const char* group = "") { return Localized(group, key); };
    if (isDaily) return ExtensionMethods::Capitalize(text("daily_mission", "Missions"));
    auto& criteria = mission->Criteria;
    std::vector<std::string> parts;
    if (AnyOf(criteria, [](auto& one) { return one.IsAnyCar.value_or(false) || !one.Unicar.empty(); }))
        parts.push_back(text("spot", "Missions"));
    if (AnyOf(criteria, [](auto& one) { return !one.Brand.empty(); })) parts.push_back(text("brand"));
    if (AnyOf(criteria, [](auto& one) { return one.Color.has_value(); })) parts.push_back(text("color"));
    if (AnyOf(criteria, [](auto& one) { return one.Tag.has_value(); })) parts.push_back(text("type"));
    if (parts.empty()) return "";
    std::string name = parts[0];
    for (size_t i = 1; i + 1 < parts.size(); ++i) name += ", " + parts[i];
    return parts.size() == 1 ? name : FillText(text("x_and_y", "Missions"), name, parts.back());
}

GenericReward MVMission::AsGenericReward() const {
    GenericReward reward;
    reward.toolboxId = isDaily ? mission->DailyRewardToolbox : mission->RewardToolbox;
    reward.tools = isDaily ? mission->DailyRewardTools : mission->RewardTools;
    reward.greens = isDaily ? mission->DailyRewardGreens : mission->RewardGreens;
    reward.xp = isDaily ? mission->DailyRewardXp : mission->RewardXp;
    reward.unicarKey = isDaily ? mission->DailyRewardUnicar : mission->RewardUnicar;
    reward.accessoryKey = isDaily ? mission->DailyRewardAccessory : mission->RewardAccessory;
    return reward;
}
