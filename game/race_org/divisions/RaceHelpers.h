#pragma once

struct MetadataCollectionSettingsBackendDivisions;

// From division points to ranks, by the backend's ladder. Without one everything is 0.
namespace RaceHelpers {

const MetadataCollectionSettingsBackendDivisions& Ladder();
// The signed-in player's.
int MyRank();
float MyPoints();

int ClampRank(int rank);
// What it takes to pass through the division.
int GetDivisionPointsByRank(int rank);
int GetDivisionPointsStartSumByRank(int rank);
int GetDivisionPointsEndSumByRank(int rank);
int GetRankByPoints(float points);
// How far the points are through the division, 0 to 1.
float GetRankCompletion(int rank, float specificScore = MyPoints());

}
