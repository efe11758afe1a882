#pragma once
#include "engine/core/Entity.h"
#include "services/backend/Call.h"
#include <deque>

// What goes wrong with the next requests, tried in this order. Of a lost one either nothing is done, or only
// the answer goes missing.
struct Disturbances {
    int toThrottle = 0, toLose = 0;
    std::deque<Json> refusals; // errors to answer with
    int toLoseAnswer = 0;
    int delay = 0; // milliseconds until each answer arrives
};

// Plays the hosted backend inside the program: the session, the road with its limits and disturbances, and
// the rules behind it.
class BackendStandIn : public BackendSdk, public Disturbances, private Entity {
    Store store;

public:
    // Documents lie in the folder, the session with the credentials.
    BackendStandIn(const std::filesystem::path& folder, const Content& content);

    bool IsAvailable() const override { return isAvailable; }
    bool IsAuthenticated() const override { return isAvailable && !playerId.empty(); }
    std::string UserId() const override { return playerId; }
    void Connect() override;
    void Disconnect() override;
    void Reset() override;
    void Send(BackendRequest request, Callback callback) override;

    // Those of single requests, by an event's key or a request's type. Its own are for all.
    std::map<std::string, Disturbances> disturbed;
    bool failsToConnect = false;
    // Sees each answer before the game does, and may change it.
    std::function<void(const BackendRequest&, Json& answer)> onAnswer;
    void SetOffline(bool offline);

    void Push(PushedMessage message);
    // Changes the signed-in account outside of any request, for developer commands.
    void Change(const std::function<void(Call&)>& change);

    World world;

private:
    struct Pending {
        BackendRequest request;
        Callback callback;
        std::string sender; // whoever was signed in when it was sent
        bool isAnswered = false;
    };

    void GoOnInTime();
    void KeepTime(int64_t latest);
    void Answer(const std::shared_ptr<Pending>& pending);
    // Whether nothing else becomes of the request.
    bool Disturb(Pending& pending, Disturbances& with);
    // The answer's data, with the changes taken over or taken back.
    Json Handle(const BackendRequest& request, const std::string& sender);
    // As Handle, or what was told to the same mark before.
    Json HandleOnce(const BackendRequest& request, const std::string& sender);
    void Deliver(Pending& pending, Json data);
    // What happens by itself as time goes by.
    void Update();
    void EverySecond();
    void SendPushes();
    void SetSession(const std::string& newPlayerId);

    // The latest deeds. A mark lives no longer than the run that gave it, nor do these.
    struct Deed {
        std::string sender, mark;
        Json answer;
    };
    std::deque<Deed> deeds;

    std::string playerId;
    int64_t deviceTime = 0; // when it was last looked at
    int64_t lastUpdate = 0; // the world's time then
    bool isAvailable = false, isConnecting = false, isOffline = false;
};
