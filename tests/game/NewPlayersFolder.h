#pragma once
#include "engine/files/Folders.h"

// A folder in which nobody has played yet.
class NewPlayersFolder {
public:
    NewPlayersFolder() {
        static int players = 0; // never the same one: its preferences may still be known
        Folders::SetHome(home / ("player" + std::to_string(++players)));
    }
    ~NewPlayersFolder() {
        std::filesystem::remove_all(Folders::Home());
        Folders::SetHome(home);
    }

private:
    const std::filesystem::path home = Folders::Home();
};
