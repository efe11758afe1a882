#include "game/race_org/MVRaceGroups.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/data/BackendSettings.h"
#include "game/shell/MVManagers.h"
#include <algorithm>

int MVRaceGroups::TranslateRaceRank(int rank) {
    constexpr int MostDivisions = 13;
    auto& settings = MVManagers::Backend().backendSettingsForGameSparks;
    int divisions = settings ? std::min(settings->Divisions.NumberOfDivisions, MostDivisions) : MostDivisions;
    return std::max(0, std::min(rank, divisions - 1));
}
