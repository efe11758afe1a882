#pragma once
#include "engine/core/Ptr.h"
#include <set>

enum class RessourcesIcons;
struct GSPlayer;

// Brings the greens and tools of one toolbox into the player's record, which lacks what the backend has just
// granted. Each counts once, though the opening begins anew after a forced message, and not at all in a
// record that was loaded since: that one has them already.
class ToolboxCredit {
public:
    ToolboxCredit();

    // The player's record was loaded after the grant, and holds all of the toolbox.
    bool IsInRecord() const;
    // The counters follow after the wait.
    void Add(RessourcesIcons type, int amount, float wait);

private:
    Ptr<GSPlayer> record;
    std::set<RessourcesIcons> counted;
};
