#include "game/ui/resources/ToolboxCredit.h"
#include "game/core/MVManagers.h"
#include "game/ui/MVResources.h"

ToolboxCredit::ToolboxCredit() : record(MVManagers::MyPlayer()) {}

bool ToolboxCredit::IsInRecord() const { return !record || record != MVManagers::MyPlayer(); }

void ToolboxCredit::Add(RessourcesIcons type, int amount, float wait) {
    if (IsInRecord() || !counted.insert(type).second) return;
    if (type == RessourcesIcons::GREENS)
        MVResources::AddGreensToPlayer(amount, wait);
    else
        MVResources::AddToolsToPlayer(amount, wait);
}
