#pragma once
#include "services/backend/World.h"

// Names that players give to themselves and to their cars' plates.
namespace Names {

bool IsRude(const Content& content, const std::string& text);
// By another player than the given one; letter case makes no difference.
bool IsTaken(const World& world, const std::string& name, const std::string& playerId = "");

}
