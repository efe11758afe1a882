#include "game/shop/MVShop.h"
#include "game/ui/MVResources.h"

void MVShop::ShowGreensBuy(const std::string&, int amount) { MVResources::AddGreensToPlayer(amount); }
void MVShop::ShowToolsBuy(const std::string&, int amount) { MVResources::AddToolsToPlayer(amount); }
