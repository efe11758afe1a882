#include "services/backend/BackendStandIn.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/secrets/Credentials.h"
#include "services/backend/rules/Events.h"
#include "services/backend/rules/Shop.h"
#include "services/backend/rules/people/Account.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/people/Inbox.h"
#include "services/backend/rules/people/SignIn.h"
#include "services/backend/rules/racing/RaceBook.h"
#include "services/backend/rules/racing/RaceSchedule.h"
#include "services/backend/rules/racing/Races.h"
#include <algorithm>

static const std::string SessionKey = "backendSession";

static Json Errors(Json errors) { return {{"error", std::move(errors)}}; }
static const Json Timeout = Errors({{"error", "timeout"}});

BackendStandIn::BackendStandIn(const std::filesystem::path& folder, const Content& content)
    : store(folder, !Credentials::Get(SessionKey).empty()), world{store, content},
      playerId(Credentials::Get(SessionKey)) {
    for (const std::string& name : store.Names("player-")) Account::Complete(store.Edit(name));
    GoOnInTime();
    if (world.ReadPlayer(playerId).IsNull())
        playerId.clear();
    else
        SignIn::KeepDevice(world, playerId);
    store.Commit();
    EverySecond();
}

// At the start the latest time is the one that the documents tell of.
void BackendStandIn::GoOnInTime() {
    int64_t latest = 0;
    for (const std::string& name : store.Names("player-"))
        latest = std::max(latest, Whole(store.Read(name), "lastActive"));
    for (const Json& entry : RaceBook::Entries(world).Items())
        if (Flag(entry, "isTold")) latest = std::max(latest, Whole(entry["race"], "start_time"));
    world.clockOffset = Whole(store.Read("clock"), "offset");
    KeepTime(latest);
}

// The device's clock may be wrong and be set right; the backend's goes on as time does, also while the game
// is closed.
void BackendStandIn::KeepTime(int64_t latest) {
    deviceTime = Clock::UtcEpoch();
    int64_t offset = world.clockOffset;
    // Then it was the device that lost the time, as without a battery.
    bool wasBehind = offset > DayLength && deviceTime >= latest;
    // Nothing takes longer than a day, so a longer rest brings both clocks together again.
    int64_t passed = std::clamp<int64_t>(deviceTime + offset - latest, 0, DayLength);
    int64_t newOffset = wasBehind ? 0 : std::max<int64_t>(latest + passed - deviceTime, 0);
    if (newOffset == offset) return;
    world.clockOffset = newOffset;
    store.Edit("clock")["offset"] = newOffset;
    store.Commit();
}

void BackendStandIn::Connect() {
    if (isAvailable || isConnecting) return;
    isConnecting = true;
    MainQueue::After(
        0,
        [this] {
            bool isWanted = std::exchange(isConnecting, false);
            if (!isWanted || isOffline || failsToConnect) return;
            Update();
            world.pushes.clear(); // nobody was there to be told
            isAvailable = true;
            onAvailability.Raise(true);
            if (IsAuthenticated()) onAuthentication.Raise(playerId);
        },
        this);
}

void BackendStandIn::Disconnect() {
    isConnecting = false;
    if (std::exchange(isAvailable, false)) MainQueue::After(0, [this] { onAvailability.Raise(false); }, this);
}

void BackendStandIn::SetOffline(bool offline) {
    isOffline = offline;
    if (offline) Disconnect();
}

void BackendStandIn::SetSession(const std::string& newPlayerId) {
    playerId = newPlayerId;
    Credentials::Set(SessionKey, playerId);
}

void BackendStandIn::Reset() { SetSession(""); }

void BackendStandIn::Send(BackendRequest request, Callback callback) {
    if (tracesMessages)
        Log::Print("Backend request " + request.type + " " + MaskedText(request.data) +
                   MaskedText(request.scriptData));
    ++requestQueueCount;
    auto pending = std::make_shared<Pending>(std::move(request), std::move(callback), playerId);
    MainQueue::After(0, [this, pending] { Answer(pending); }, this);
}

static bool TakeOne(int& count) { return count > 0 && count--; }

void BackendStandIn::Answer(const std::shared_ptr<Pending>& pending) {
    // An answer that is lost, or that waits for the disk, ends in a time-out.
    MainQueue::After(pending->request.responseLimit, [this, pending] { Deliver(*pending, Timeout); }, this);
    if (!isAvailable) return Deliver(*pending, Timeout);
    Disturbances& own = disturbed[pending->request.data["eventKey"].Text().value_or(pending->request.type)];
    if (Disturb(*pending, own) || Disturb(*pending, *this)) return;
    Update();
    SendPushes();
    auto answer = std::make_shared<Json>(HandleOnce(pending->request, pending->sender));
    if (!TakeOne(own.toLoseAnswer) && !TakeOne(toLoseAnswer)) {
        auto deliver = [this, pending, answer] { Deliver(*pending, std::move(*answer)); };
        int wait = std::max(own.delay, delay);
        // Nothing is confirmed that a sudden end could undo.
        store.WhenSaved([=, this] { wait ? MainQueue::After(wait, deliver, this) : deliver(); });
    }
    SendPushes();
}

bool BackendStandIn::Disturb(Pending& pending, Disturbances& with) {
    if (TakeOne(with.toThrottle)) return Deliver(pending, Errors({{"message", "Throttled"}})), true;
    if (TakeOne(with.toLose)) return true;
    if (with.refusals.empty()) return false;
    Json refusal = std::move(with.refusals.front());
    with.refusals.pop_front();
    return Deliver(pending, Errors(std::move(refusal))), true;
}

static const std::map<std::string, Json (*)(const SignIn::Visitor&)> signIns{
    {"DeviceAuthenticationRequest", SignIn::WithDevice},
    {"AuthenticationRequest", SignIn::WithPassword},
    {"FacebookConnectRequest", SignIn::WithFacebook},
    {"GooglePlayConnectRequest", SignIn::WithGooglePlay},
};

static const std::map<std::string, Rule> requests{
    {"ChangeUserDetailsRequest", Account::ChangeUserDetails},
    {"PushRegistrationRequest", Account::RegisterPush},
    {"SocialDisconnectRequest", Account::DisconnectLogin},
    {"BuyVirtualGoodsRequest", Shop::BuyGood},
    {"GetUploadedRequest", Races::FindGhost},
};

static Json ScriptData(Json data) {
    return data.IsNull() ? Json::MakeObject() : Json{{"scriptData", std::move(data)}};
}

static Json HandleCall(const BackendRequest& request, Call& call) {
    if (request.type == "AccountDetailsRequest") return Account::GetDetails(call, request.scriptData);
    if (request.type == "ConsumeVirtualGoodRequest") return ScriptData(Shop::ConsumeGood(call));
    if (request.type == "LogEventRequest") {
        if (Flag(call.player["player_ban"], "is_banned")) throw Refusal("PlayerIsBanned");
        return ScriptData(Events::Answer(call.Text("eventKey"), call));
    }
    auto rule = requests.find(request.type);
    if (rule == requests.end()) throw Error("unknown type " + request.type);
    Json answer = rule->second(call);
    return answer.IsNull() ? Json::MakeObject() : answer;
}

Json BackendStandIn::Handle(const BackendRequest& request, const std::string& sender) {
    Json answer;
    try {
        SignIn::Visitor visitor{world, request, sender};
        if (request.type == "RegistrationRequest") {
            answer = Errors(SignIn::Ask(visitor));
        } else if (auto signIn = signIns.find(request.type); signIn != signIns.end()) {
            answer = signIn->second(visitor);
        } else {
            if (world.ReadPlayer(sender).IsNull()) throw Refusal("InvalidRequest", "not signed in");
            Call call{world, request.data, sender, world.Player(sender), world.Now()};
            answer = HandleCall(request, call);
        }
        store.Commit();
        return answer;
    } catch (const Refusal& refusal) {
        answer = refusal.answer;
        answer["error"] = refusal.errors;
    } catch (const std::exception& error) {
        Log::Report(error, "backend, " + request.type);
        answer = Errors({{"InvalidRequest", error.what()}});
    }
    store.Rollback();
    world.pushes.clear();
    return answer;
}

// A question is answered anew each time: what it was told before may no longer hold.
static bool IsQuestion(const BackendRequest& request) {
    return request.type == "AccountDetailsRequest" || request.type == "GetUploadedRequest" ||
           (request.type == "LogEventRequest" && Events::IsQuestion(TextOf(request.data, "eventKey")));
}

Json BackendStandIn::HandleOnce(const BackendRequest& request, const std::string& sender) {
    if (request.mark.empty() || IsQuestion(request)) return Handle(request, sender);
    auto known = std::ranges::find_if(
        deeds, [&](const Deed& deed) { return deed.sender == sender && deed.mark == request.mark; });
    if (known != deeds.end()) return known->answer;
    Json answer = Handle(request, sender);
    if (answer.Has("error")) return answer; // nothing was done
    constexpr size_t MostRemembered = 50;
    if (deeds.size() >= MostRemembered) deeds.pop_front();
    deeds.push_back({sender, request.mark, answer});
    return answer;
}

void BackendStandIn::Deliver(Pending& pending, Json data) {
    if (std::exchange(pending.isAnswered, true)) return;
    --requestQueueCount;
    Callback callback = std::exchange(pending.callback, {});
    const std::string& type = pending.request.type;
    if (onAnswer) onAnswer(pending.request, data);
    BackendAnswer answer(std::move(data));
    if (tracesMessages) Log::Print("Backend answer to " + type + " " + answer.Text());
    bool isNewSession = signIns.contains(type) && !answer.HasErrors() && answer["userId"] != Json(playerId);
    if (isNewSession) SetSession(*answer["userId"].Text());
    if (world.ReadPlayer(playerId).IsNull() && !playerId.empty()) Reset(); // the account was deleted
    if (callback) Log::Guarded("answer of the backend", [&] { callback(answer); });
    if (isNewSession && IsAuthenticated()) onAuthentication.Raise(playerId);
}

void BackendStandIn::Update() {
    KeepTime(deviceTime + world.clockOffset);
    constexpr int64_t LongestPause = 60000; // or the device has slept, and the game's clock with it
    int64_t former = std::exchange(lastUpdate, world.Now());
    if (lastUpdate - former > LongestPause) world.Tell(playerId, "update_player");
    if (RaceSchedule::NextChange(world) <= world.Now()) RaceSchedule::Update(world);
    const Json& player = world.ReadPlayer(playerId);
    if (!player.IsNull() &&
        (Whole(player, "day") < World::Day(world.Now()) ||
         Whole(player, "lastActive") + 300000 < world.Now() || Inbox::HasDueMessages(world.content, player) ||
         Friends::HasDueRequests(world.content, player, world.Now())))
        Change([](Call& call) {
            call.player["lastActive"] = call.now;
            Account::StartDay(call);
            Friends::AcceptDueRequests(call);
            Inbox::DeliverDueMessages(call);
        });
    store.Commit();
}

void BackendStandIn::EverySecond() {
    MainQueue::After(1000, [this] { EverySecond(); }, this);
    if (!IsAuthenticated()) return;
    Update();
    SendPushes();
}

void BackendStandIn::SendPushes() {
    for (World::Push& push : std::exchange(world.pushes, {}))
        if (push.playerId == playerId)
            store.WhenSaved([this, message = std::move(push.message)] { Push(message); });
}

void BackendStandIn::Push(PushedMessage message) {
    MainQueue::After(
        0,
        [this, message = std::move(message)] {
            if (IsAuthenticated()) onMessage.Raise(message);
        },
        this);
}

void BackendStandIn::Change(const std::function<void(Call&)>& change) {
    if (world.ReadPlayer(playerId).IsNull()) throw Error("nobody is signed in");
    static const Json nothing;
    Call call{world, nothing, playerId, world.Player(playerId), world.Now()};
    try {
        change(call);
    } catch (const Refusal& refusal) {
        store.Rollback();
        throw Error("the backend refuses: " + refusal.errors.ToText());
    }
    store.Commit();
}
