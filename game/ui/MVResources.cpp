#include "game/ui/MVResources.h"
#include "game/backend/GSPlayer.h"
#include "game/shell/MVManagers.h"

void MVResources::AddGreensToPlayer(int amount) { MVManagers::MyPlayer()->greens += amount; }
void MVResources::AddToolsToPlayer(int amount) { MVManagers::MyPlayer()->tools += amount; }
