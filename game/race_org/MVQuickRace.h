#pragma once

enum class QuickRaceError;

// A race against one opponent, whom the backend chooses.
namespace MVQuickRace {

void ShowQuickRaceError(QuickRaceError error);

}
