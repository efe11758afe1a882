#pragma once

// Keeps other copies of the game off the home folder for as long as it lives.
class HomeLock {
public:
    // An error, fit for the player, when another copy is there or nothing can be written.
    HomeLock();
    ~HomeLock();
    HomeLock(const HomeLock&) = delete;

private:
    int folder;
};
