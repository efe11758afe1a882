#include "game/race_org/MVRaceList.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/race_org/LocalTimes.h"
#include "game/race_org/MVRace.h"
#include "game/shell/MVDebug.h"
#include "game/shell/MVManagers.h"
#include "game/shell/storage/LoadHelper.h"
#include <algorithm>

static const std::string LocalTimesFile = "localTimes.dat";

void MVRaceList::AddLocalTime(const std::string& raceID, const std::string& carID, float raceTime) {
    if (!localTimes) localTimes = Make<LocalTimes>();
    localTimes->Add(raceID, carID, raceTime);
    SaveLocalTimes();
}

void MVRaceList::SaveLocalTimes() {
    if (localTimes && !Files::Write(LocalTimesFile, localTimes->ToBytes()))
        MVDebug::Log("The best times could not be saved", MVLogType::SAVELOAD, true);
}

void MVRaceList::LoadLocaltimes() {
    if (!Files::Exists(LocalTimesFile)) return;
    localTimes = LoadHelper::CastBytesToObject<LocalTimes>(Files::ReadBytes(LocalTimesFile).value_or(""));
}

void MVRaceList::MatchLocalTimes() {
    auto listed = MVManagers::Backend().races->PlayerRaceList();
    if (listed.empty()) return;
    LoadLocaltimes();
    if (!localTimes) return;
    std::erase_if(localTimes->localTimes, [&](const LocalTimes::LocalTime& race) {
        return race.raceID.find("onboardingRace") != std::string::npos ||
               std::ranges::find(listed, race.raceID, [](auto& other) { return other->gsID(); }) ==
                   listed.end();
    });
    SaveLocalTimes();
}
