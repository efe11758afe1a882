#pragma once
#include "game/ui/MVResources.h"

// The place of a quick race's prize. After a moment the prize flies from its card into the player's counters.
class RewardCard : public Component {
public:
    // Greens or tools.
    void HandOut(RessourcesIcons type, int amount);

    void OnLateUpdate() override;
    void OnDestroyed() override;

private:
    static void AddToPlayer(RessourcesIcons type, int amount);

    Ref<Object> card; // among the things that fly

    SCENE_FIELDS()
};
