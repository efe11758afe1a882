#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

struct GSPlayer;

enum class RessourcesIcons { CARS, GREENS, TOOLS, TOOLBOX, ITEM, CAR_UNLOCK, PROFILE, PARTS, OTHER };
ENUM_NAMES(RessourcesIcons, CARS, GREENS, TOOLS, TOOLBOX, ITEM, CAR_UNLOCK, PROFILE, PARTS, OTHER)

// The counters of what the player owns.
class MVResources : public Component {
public:
    static inline Ref<MVResources> instance;

    // On the player's record at once; negative amounts are spent. The counters follow.
    static void AddGreensToPlayer(int amount);
    static void AddToolsToPlayer(int amount);

    // The first balances after a sign-in are not counted up to.
    void SetInitialResources() {}
    void ResetInitialRessources() {}
    // Whose name and picture stand beside the counters.
    void SetPlayer(const GSPlayer&) {}
    void PopRessource(RessourcesIcons) {}
};
