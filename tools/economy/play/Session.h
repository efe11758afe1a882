#pragma once
#include "services/backend/BackendStandIn.h"
#include <map>

// A new account on a backend of its own, asked as the game asks it. Needs virtual time.
class Session {
public:
    explicit Session(int seed);
    ~Session();

    // The script data. A refusal is an error: the game offers only what can be done.
    Json Send(const std::string& event, const Json& attributes = Json::MakeObject());
    // The same, and counted among the deeds.
    Json Do(const std::string& deed, const std::string& event, const Json& attributes = Json::MakeObject());
    void Buy(const std::string& shortCode);
    // False when there is none of that kind left for now.
    bool WatchVideo(const std::string& kind, const std::string& subject = "");
    void WaitUntil(int64_t time);

    // What it holds changes with every request: copy what must outlast one.
    const Json& Account() const { return backend->world.ReadPlayer(backend->UserId()); }
    int64_t Count(const char* currency) const { return Whole(Account(), currency); }
    int64_t Now() const { return backend->world.Now(); }

    const Content content;
    SeededRandom random;
    std::map<std::string, int> deeds;

private:
    Json Ask(const std::string& type, Json data);
    Json Require(const std::string& type, const Json& data);

    const std::filesystem::path folder;
    std::unique_ptr<BackendStandIn> backend;
};
