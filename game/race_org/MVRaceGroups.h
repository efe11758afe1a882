#pragma once

// The ladder of divisions.
namespace MVRaceGroups {

// The division of a rank, among those that the backend has and the game can name.
int TranslateRaceRank(int rank);

}
