#pragma once
#include "services/backend/store/Database.h"

// The files of the backend's store: the one in use, and a spare that takes its place when it is damaged.
class StoreFolder {
public:
    explicit StoreFolder(std::filesystem::path path) : path(std::move(path)) {}

    struct Opened {
        std::shared_ptr<Database> database;
        Database::Texts texts;
    };
    // Starts empty only where nobody has played. An error, fit for the player, when nothing is left to go on
    // with; then no file was touched.
    Opened Open(bool wasPlayed) const;
    void WriteSpare(const Database::Texts& texts) const;

private:
    std::optional<Opened> TryToOpen(const char* name) const;
    // What the store is to be made of, when it is not there in a sound state.
    Database::Texts FindReplacement(bool wasPlayed) const;
    Database::Texts ReadOlderFiles() const;
    void SetDamagedAside() const;
    [[noreturn]] void FailToWrite() const;

    const std::filesystem::path path;
};
