#include "game/race_org/divisions/RaceHelpers.h"
#include "engine/core/math/Math.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/BackendSettings.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

const MetadataCollectionSettingsBackendDivisions& RaceHelpers::Ladder() {
    static const MetadataCollectionSettingsBackendDivisions none;
    auto& settings = MVManagers::Backend().backendSettingsForGameSparks;
    return settings ? settings->Divisions : none;
}

static RacePerformance MyPerformance() {
    auto player = MVManagers::MyPlayer();
    return player && player->race_performance ? *player->race_performance : RacePerformance();
}

int RaceHelpers::MyRank() { return MyPerformance().score_rank; }
float RaceHelpers::MyPoints() { return std::max(0.0f, MyPerformance().p_score); }

int RaceHelpers::ClampRank(int rank) {
    return std::max(0, std::min(rank, int(Ladder().Divisions.size()) - 1));
}

int RaceHelpers::GetDivisionPointsByRank(int rank) {
    auto& divisions = Ladder().Divisions;
    return divisions.empty() ? 0 : divisions[size_t(ClampRank(rank))].DivisionPoints;
}

int RaceHelpers::GetDivisionPointsStartSumByRank(int rank) {
    return rank <= 0 ? 0 : GetDivisionPointsEndSumByRank(rank - 1);
}

int RaceHelpers::GetDivisionPointsEndSumByRank(int rank) {
    int sum = 0, last = ClampRank(rank);
    for (auto& division : Ladder().Divisions)
        if (division.Number <= last) sum += division.DivisionPoints;
    return sum;
}

int RaceHelpers::GetRankByPoints(float points) {
    auto divisions = Ladder().Divisions;
    std::ranges::stable_sort(divisions, {}, [](auto& division) { return division.Number; });
    int rank = 0, sum = 0;
    for (auto& division : divisions) {
        rank = division.Number;
        sum += division.DivisionPoints;
        if (points < float(sum)) break;
    }
    return rank;
}

float RaceHelpers::GetRankCompletion(int rank, float specificScore) {
    if (Ladder().Divisions.empty()) return 0;
    float gained = specificScore - float(GetDivisionPointsStartSumByRank(ClampRank(rank)));
    int needed = GetDivisionPointsByRank(rank);
    return needed > 0 ? Clamp01(gained / float(needed)) : float(gained >= 0);
}
