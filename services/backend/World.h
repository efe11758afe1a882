#pragma once
#include "engine/core/math/Random.h"
#include "services/backend/BackendSdk.h"
#include "services/backend/Content.h"
#include "services/backend/store/Store.h"
#include <atomic>
#include <optional>

// What all rules of the backend share.
struct World {
    Store& store;
    const Content& content;

    Json settings; // both documents, with the addresses of this run

    std::atomic<int64_t> clockOffset = 0; // the web server reads it too, from its own threads
    bool hidesTime = false;               // then the game goes by the device's clock
    // Epoch milliseconds. A day is a UTC day.
    int64_t Now() const;
    static int64_t Day(int64_t time) { return time / 86400000; }

    // What the game is told of its own version, and whether this one is shut out.
    Json version = EverydayVersion();
    bool isLockedOut = false;

    // Whoever logs in with this secret of an outside login ("FB" or "GY").
    struct OutsideUser {
        std::string id, name;
    };
    std::function<std::optional<OutsideUser>(const std::string& system, const std::string& secret)>
        checkLogin;
    // An address good for one upload of a recorded run.
    std::function<std::string(const std::string& playerId, const std::string& raceId)> makeGhostAddress;
    // The address at which an uploaded recording lies; empty when there is none.
    std::function<std::string(const std::string& uploadId)> findGhost;
    std::function<void(const std::string& uploadId)> dropGhost;

    // Sent when the request is answered, to players who are connected.
    struct Push {
        std::string playerId;
        PushedMessage message;
    };
    std::vector<Push> pushes;
    void Tell(const std::string& playerId, const char* key);

    static Json EverydayVersion();

    Json& Player(const std::string& id) { return store.Edit("player-" + id); }
    const Json& ReadPlayer(const std::string& id) const { return store.Read("player-" + id); }
};
