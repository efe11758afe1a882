#pragma once
#include <string>
#include <vector>

class BinaryReader;

// The best time of each of the player's cars in each race.
struct LocalTimes {
    struct RaceTime {
        std::string carID;
        float raceTime = 0; // seconds
    };
    struct LocalTime {
        std::string raceID;
        std::vector<RaceTime> raceTimes; // fastest first
    };

    std::vector<LocalTime> localTimes;

    void Add(const std::string& raceID, const std::string& carID, float raceTime);

    void Read(BinaryReader& reader);
    std::string ToBytes() const;
};
