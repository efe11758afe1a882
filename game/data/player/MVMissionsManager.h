#pragma once
#include "engine/core/Event.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "game/data/Enums.h"
#include "game/data/GenericReward.h"

struct PlayerMissionCriterion {
    int Count = 0; // cars to be scanned that meet all conditions present
    std::optional<bool> IsAnyCar;
    std::string Brand, Unicar;
    std::optional<VehicleColor> Color;
    std::optional<GameVehicleBody> Body;
    std::optional<GameVehicleTag> Tag;
    std::optional<std::vector<std::string>> Car_ids; // that have counted

    FIELDS(Count, IsAnyCar, Brand, Unicar, Color, Body, Tag, Car_ids)
};

struct MetadataCollectionMission {
    Guid MissionId;
    int Level = 0, LevelIndex = 0;
    bool IsDailyCandidate = false;
    ::MissionType MissionType = ::MissionType::Unknown;
    std::optional<int> RewardToolbox, RewardGreens, RewardTools, RewardXp;
    std::string RewardUnicar, RewardAccessory;
    std::optional<int> DailyRewardToolbox, DailyRewardGreens, DailyRewardTools, DailyRewardXp;
    std::string DailyRewardUnicar, DailyRewardAccessory;
    std::vector<PlayerMissionCriterion> Criteria;

    FIELDS(MissionId, Level, LevelIndex, IsDailyCandidate, MissionType, RewardToolbox, RewardGreens,
           RewardTools, RewardXp, RewardUnicar, RewardAccessory, DailyRewardToolbox, DailyRewardGreens,
           DailyRewardTools, DailyRewardXp, DailyRewardUnicar, DailyRewardAccessory, Criteria)
};

enum class MissionState {
    NONE,
    WAITING, // not open yet
    ACTIVE,
    DONE // the reward can be collected
};

// A mission of the player's: cars to be scanned, and what that pays.
struct MVMission : BaseGameSparksClass {
    Ptr<MetadataCollectionMission> mission;
    std::optional<int64_t> CreatedTime, OpenTime, CompletedTime;
    bool Skipped = false, isDaily = false;

    DateTime OpenTimeDT() const;
    DateTime CreatedTimeDT() const;
    MissionState GetMissionState() const;
    // Empty when no condition has a name.
    std::string GetGeneratedName() const;
    GenericReward AsGenericReward() const;

    FIELDS_AFTER(BaseGameSparksClass, mission, CreatedTime, OpenTime, CompletedTime, Skipped, isDaily)
};

struct MissionCollection {
    std::vector<Ptr<MVMission>> playermissions;

    FIELDS(playermissions)
};

// The player's missions, as the backend sent them last.
class MVMissionsManager {
public:
    static constexpr const char* genericDailyID = "daily";

    Event<> onMissions; // others than before

    // An empty collection changes nothing.
    void SetMissions(const Ptr<MissionCollection>& collection);
    const std::vector<Ptr<MVMission>>& GetMissions() const { return missions; }
    Ptr<MVMission> GetMissionById(const std::string& missionId) const;
    void RemoveMission(const std::string& missionId);
    void AddMission(const Ptr<MVMission>& mission);
    void ForgetMissions() { missions.clear(); }

private:
    std::vector<Ptr<MVMission>> missions; // first to open first
};
