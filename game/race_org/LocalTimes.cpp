#include "game/race_org/LocalTimes.h"
#include "engine/files/BinaryReader.h"
#include <algorithm>

// The element with that id; a new one when there is none.
template <class T>
static T& FindOrAdd(std::vector<T>& list, std::string T::* id, const std::string& value, const T& made) {
    auto found = std::ranges::find(list, value, id);
    return found != list.end() ? *found : list.emplace_back(made);
}

void LocalTimes::Add(const std::string& raceID, const std::string& carID, float raceTime) {
    auto& times = FindOrAdd(localTimes, &LocalTime::raceID, raceID, {raceID, {}}).raceTimes;
    RaceTime& best = FindOrAdd(times, &RaceTime::carID, carID, {carID, raceTime});
    best.raceTime = std::min(best.raceTime, raceTime);
    std::ranges::stable_sort(times, {}, &RaceTime::raceTime);
}

void LocalTimes::Read(BinaryReader& reader) {
    localTimes = reader.TakeList([&] {
        std::string raceID = reader.TakeText();
        return LocalTime{raceID, reader.TakeList([&] {
                             std::string carID = reader.TakeText();
                             return RaceTime{carID, reader.Take<float>()};
                         })};
    });
}

std::string LocalTimes::ToBytes() const {
    BinaryWriter writer;
    writer.PutList(localTimes, [&](const LocalTime& race) {
        writer.PutText(race.raceID);
        writer.PutList(race.raceTimes, [&](const RaceTime& time) {
            writer.PutText(time.carID);
            writer.Put(time.raceTime);
        });
    });
    return writer.Bytes();
}
