#pragma once
#include "engine/core/time/DateTime.h"
#include "game/data/player/PlayerRecords.h"
#include "game/data/races/MVRaceRequirements.h"

struct Car;

// A scheduled competition on one track, in which every entrant's best time counts.
struct MVRace : MVRaceRequirements {
    struct ParticipantReward {
        bool is_collected = false;
        std::optional<int64_t> collected_at;
        Toolbox toolbox_2;
        int toolbox_id = -1; // 0 or -1 for no toolbox

        FIELDS(is_collected, collected_at, toolbox_2, toolbox_id)
    };
    struct Participant {
        std::string player_id, car_id;
        int times_participated = 0;
        float time = -1;
        std::string ghost_upload_id, ghost_file_name;
        bool disqualified = false, is_fb_friend = false;
        bool fake = false; // made up; so is the car
        std::optional<float> timeMultiplier, press_percent;
        Ptr<FriendPlayer> player;
        Ptr<CarData> car;
        Ptr<ParticipantReward> reward;
        bool isMe = false;
        int tempRank = 0;

        const std::string& GetPlayerID() const {
            return player && !player->player_id.empty() ? player->player_id : player_id;
        }
        // Made up for a fake entrant, once.
        const Ptr<CarData>& GetCar();
        float GetRaceTime() const { return timeMultiplier.value_or(0) == 0 ? time : time / *timeMultiplier; }

        FIELDS(player_id, car_id, times_participated, time, ghost_upload_id, ghost_file_name, disqualified,
               is_fb_friend, fake, timeMultiplier, press_percent, player, car, reward, isMe, tempRank)

        Ptr<MVRaceRequirements> requirements; // of the race, which a made-up car meets

    private:
        Ptr<CarData> fakeCar;
    };
    // How the division points change as a reward is collected.
    struct PlayerScoreDiffernce {
        int diff = 0, new_player_rank = -1; // -1: unchanged
        std::optional<int> start_points;

        FIELDS(diff, new_player_rank, start_points)
    };

    std::string name;
    DateTime DT_raceEndTime, DT_raceStartTime; // see SetRaceData
    std::string track_key = "offroad2";
    int tier = -1, laps = 1;
    bool reversed = false, is_closed = false;
    int car_progression = 1; // parts for the car's type that a run brings
    int64_t end_time = 0, start_time = 0;
    std::vector<Ptr<Participant>> participants; // in the order of their places
    TrackVariant track_variant = TrackVariant::Normal;
    std::string special;
    bool skipShowTimes = false, isOnboarding = false, isLocked = false, hideParticipantsAndTime = false;
    int min_build_version = -1;
    bool canBuyRequiredCar = true;

    // Follows each reading from an answer.
    void SetRaceData() {
        auto requirements = Make<MVRaceRequirements>(*this);
        for (auto& entrant : participants) entrant->requirements = requirements;
        DT_raceEndTime = DateTime::FromEpoch(end_time);
        DT_raceStartTime = DateTime::FromEpoch(start_time);
    }

    std::string GetRaceName() const;
    // Rich texts, for a sentence around them. The second one is empty when nothing is excluded.
    std::string GetRequirementText() const;
    std::string GetMissingRequirementText() const;
    GameVehicleTag GetTag() const; // of its track
    // Normal where its track lacks the one that it asks for.
    TrackVariant GetTrackVariant() const;

    int MyRank() const; // from 0; -1 when the player has not taken part
    int MyToolboxID() const;
    bool HasCompletedRace() const;
    // How the player's place will change the division points, from -2 for many fewer to 2 for many more.
    int EstimatedRankChanges() const;

    static Ptr<Participant> CreatePlayerParticipant(const Ptr<Car>& playerCar, float playerTime);
    // Enters a run without the backend.
    void AddSinglePlayerParticipant(float raceTime, const Ptr<Car>& car);

    FIELDS_AFTER(MVRaceRequirements, name, track_key, tier, laps, reversed, is_closed, car_progression,
                 end_time, start_time, participants, track_variant, special, skipShowTimes, isOnboarding,
                 isLocked, hideParticipantsAndTime, min_build_version, canBuyRequiredCar)

private:
    Participant* MyEntry() const;
};
