#pragma once
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Folders.h"
#include "engine/files/secrets/Credentials.h"
#include "services/backend/BackendStandIn.h"
#include "tests/EngineTest.h"

// A backend with an empty store, and a game that asks it.
class BackendTest : public EngineTest {
protected:
    BackendTest() { Begin(); }

    void Begin() {
        backend = nullptr;
        MainQueue::Clear();
        Clock::UseVirtualTime(1800000000000); // a morning
        Random::Seed(1);
        offset = 0;
        std::filesystem::remove_all(folder);
        Credentials::Remove("backendSession");
        Start();
    }

    void Start() {
        Open();
        backend->world.clockOffset = offset;
        Connect();
    }
    // At the time that it finds.
    void Open() {
        backend = nullptr;
        backend = std::make_unique<BackendStandIn>(folder, content);
        backend->world.makeGhostAddress = [](auto&, auto& race) { return "ghost for " + race; };
        backend->world.findGhost = [](auto&) { return ""; };
        backend->world.dropGhost = [](auto&) {};
        backend->world.checkLogin = [](auto&,
                                       const std::string& secret) -> std::optional<World::OutsideUser> {
            if (secret.empty()) return {};
            return World::OutsideUser{"id of " + secret, secret};
        };
        backend->onMessage.Add(
            [this](const PushedMessage& message) { pushed += TextOf(message.data, "key") + " "; });
    }
    void Connect() {
        backend->Connect();
        Frames(2);
    }
    // As after a sudden end: only what is on the disk by now counts.
    void Restart() {
        std::filesystem::path found = folder.string() + "+";
        std::filesystem::copy(folder, found);
        backend = nullptr;
        std::filesystem::remove_all(folder);
        std::filesystem::rename(found, folder);
        Start();
    }

    // The whole answer.
    Json Ask(const BackendRequest& request) {
        std::optional<Json> answer;
        backend->Send(request, [&](const BackendAnswer& received) { answer = received.Data(); });
        EXPECT_FALSE(answer) << "an answer never comes inside the call";
        while (!answer) Frames(1);
        return *answer;
    }
    Json Ask(const std::string& type, const Json& data = Json::MakeObject(),
             const Json& scriptData = Json()) {
        BackendRequest request(type);
        request.data = data;
        request.scriptData = scriptData;
        return Ask(request);
    }
    Json AskEvent(const std::string& key, const Json& attributes = Json::MakeObject()) {
        BackendRequest request("LogEventRequest");
        request.data = {{"appver", 1}, {"eventKey", key}};
        request.mark = mark;
        for (auto& [name, value] : attributes.Members()) request.data[name] = value;
        return Ask(request);
    }
    // The script data of an event that must succeed.
    Json Do(const std::string& key, const Json& attributes = Json::MakeObject()) {
        Json answer = AskEvent(key, attributes);
        EXPECT_FALSE(answer.Has("error")) << key << " " << answer["error"].ToText();
        return answer["scriptData"];
    }
    // The error keys of an event, as "NotEnoughGreens"; empty when it succeeds.
    std::string Refused(const std::string& key, const Json& attributes = Json::MakeObject()) {
        std::string keys;
        const Json answer = AskEvent(key, attributes);
        for (auto& [name, value] : answer["error"].Members()) keys += name;
        return keys;
    }
    void Hours(int count) {
        backend->world.clockOffset = offset += count * 3600000LL;
        Pass(1.1); // time goes by once a second
    }
    Json Details() { return Ask("AccountDetailsRequest"); }
    // The account's document, as the rules see it.
    const Json& Account() { return backend->world.ReadPlayer(backend->UserId()); }

    const std::filesystem::path folder = Folders::Home() / "backend-test";
    const Content content{Folders::BuiltIn()};
    std::unique_ptr<BackendStandIn> backend;
    int64_t offset = 0; // of the backend's clock
    std::string pushed;
    std::string mark; // of the next events
};
