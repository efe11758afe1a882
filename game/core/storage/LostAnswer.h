#pragma once

// The keys of what the player is told when no answer has come. A backend that cannot save is silent, too, and
// here it saves on the player's own disk.
struct LostAnswer {
    const char *headline, *reason;

    // Tries the disk.
    static LostAnswer Explain();
};
