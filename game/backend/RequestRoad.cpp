#include "game/backend/RequestRoad.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Guid.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include <limits>

static constexpr int UntilAnswered = std::numeric_limits<int>::max();

// How often it is sent again when no answer comes.
static int TriesOf(BackendCall::Kind kind) {
    switch (kind) {
    case BackendCall::Plain:
    case BackendCall::Note:
        return 0;
    case BackendCall::Patient:
        return 5;
    case BackendCall::Lasting:
    case BackendCall::Sure:
        return UntilAnswered;
    default:
        return 1;
    }
}

struct RequestRoad::SentCall {
    BackendCall call;
    std::string userId;       // who was signed in
    Ptr<GSPlayer> record;     // of whoever was loaded
    int tries;                // that are left
    bool wasLost = false;     // no answer came, and it was sent again
    bool isGivenUp = false;   // whoever waited was told that no answer came
    bool isOvertaken = false; // by a newer one that sets the same

    bool HadRecord() const { return record && record->player_id == userId; }
    bool IsForAnybody() const { return call.request.type == "RegistrationRequest"; }
    bool IsAwaited() const {
        return call.kind == BackendCall::Wish || call.kind == BackendCall::Question ||
               call.kind == BackendCall::Earned;
    }
    bool IsOver() const { return isGivenUp && call.kind == BackendCall::Question; }
    bool IsSameWish(const SentCall& other) const {
        const BackendRequest &own = call.request, &asked = other.call.request;
        return userId == other.userId && own.type == asked.type && own.data == asked.data &&
               own.scriptData == asked.scriptData;
    }
};

static BackendAnswer NoAnswer(const char* reason) { return BackendAnswer({{"error", {{"error", reason}}}}); }

void RequestRoad::Send(BackendCall call) {
    constexpr int RepeatedLimit = 8000;
    int tries = TriesOf(call.kind);
    if (tries > 0 && call.request.responseLimit == BackendRequest::UsualLimit)
        call.request.responseLimit = RepeatedLimit;
    call.request.mark = Guid::Random().ToText();
    auto sent =
        std::make_shared<SentCall>(std::move(call), Services::Backend().UserId(), backend.myPlayer, tries);
    if (!sent->IsAwaited()) return Send(sent);
    if (CanSend(*sent) || sent->call.kind == BackendCall::Earned) return Await(sent);
    backend.ShowCurrentlyNotConnectedMessage();
    auto end = [sent] {
        if (sent->call.onError) sent->call.onError(NoAnswer("not_connected"));
    };
    MainQueue::After(0, end, &backend);
}

void RequestRoad::Await(std::shared_ptr<SentCall> sent) {
    if (auto former = FindLate(*sent)) { // it may be done already, and must not be done once more
        sent->call.request.mark = former->call.request.mark;
        former->call = std::move(sent->call);
        former->tries = sent->tries;
        former->isGivenUp = false;
        sent = former;
    } else {
        CanSend(*sent) ? Send(sent) : Repeat(sent);
    }
    constexpr int Patience = 17000; // the time of two tries and what lies between them
    auto giveUp = [this, asked = std::weak_ptr(sent)] {
        if (auto unanswered = asked.lock()) GiveUp(unanswered);
    };
    MainQueue::After(Patience, giveUp, &backend);
}

std::shared_ptr<RequestRoad::SentCall> RequestRoad::FindLate(const SentCall& wish) const {
    for (auto& each : late)
        if (auto former = each.lock();
            former && former->isGivenUp && !former->isOvertaken && former->IsSameWish(wish))
            return former;
    return nullptr;
}

void RequestRoad::GiveUp(const std::shared_ptr<SentCall>& sent) {
    if (HasLeft(*sent) || sent->isOvertaken) return;
    sent->isGivenUp = true;
    std::erase_if(late, [](auto& former) { return former.expired(); });
    if (!sent->IsOver()) late.push_back(sent);
    Fail(*sent, NoAnswer("timeout"));
}

// A sign-in and what is asked before it need no player.
bool RequestRoad::CanSend(const SentCall& sent) {
    return sent.userId.empty() || sent.IsForAnybody() ? Services::Backend().IsAvailable()
                                                      : backend.IsOnlineAndConnected();
}

void RequestRoad::Overtake(const std::shared_ptr<SentCall>& sent) {
    if (sent->call.sets.empty()) return;
    auto& last = newest[sent->call.sets];
    if (auto older = last.lock(); older && older != sent) older->isOvertaken = true;
    last = sent;
}

void RequestRoad::Send(const std::shared_ptr<SentCall>& sent) {
    Overtake(sent);
    MVDebug::AddAPIRequest(sent->call.Name());
    if (sent->call.onSend && !sent->isGivenUp) sent->call.onSend(sent->call.request);
    auto onAnswer = [this, sent](const BackendAnswer& answer) { OnAnswer(sent, answer); };
    Services::Backend().Send(sent->call.request, WhileAlive(&backend, onAnswer));
}

static bool IsThrottled(const BackendAnswer& answer) {
    return answer.Errors()["message"].Text().value_or("").find("Throttled") != std::string::npos;
}

static void LogErrors(const BackendCall& call, const BackendAnswer& answer) {
    if (call.errorLog != MVLogType::NONE)
        MVDebug::Log(call.Name() + " " + MaskedText(answer.Errors()), call.errorLog,
                     call.errorLog == MVLogType::GS);
}

bool RequestRoad::HasLeft(const SentCall& sent) {
    return sent.HadRecord() && sent.userId != backend.GetMyPlayerGSID() && !sent.IsForAnybody();
}

void RequestRoad::OnAnswer(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    if (HasLeft(*sent) || sent->IsOver()) return;
    if (answer.HasErrors() && TriesAgain(sent, answer)) return;
    // The newer one may be refused: only a load can tell what holds.
    if (sent->isOvertaken) return backend.playerLoad->UpdateWithCars();
    if (answer.HasErrors()) return OnFailed(sent, answer);
    // The work may have been done long ago. A record that has come since holds it already, and would get it
    // once more from the answer.
    bool isCounted = (sent->wasLost || sent->IsAwaited()) && sent->record != backend.myPlayer;
    sent->isGivenUp = false;
    if (sent->call.onSuccess) sent->call.onSuccess(answer);
    if (isCounted) backend.playerLoad->UpdatePlayerDetails();
}

bool RequestRoad::TriesAgain(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    BackendCall& call = sent->call;
    bool isLost = answer.IsLost();
    if (isLost) backend.CountTimeOut();
    if (IsThrottled(answer) && call.kind != BackendCall::Note) {
        Repeat(sent);
        WasThrottled(call.operation);
        if (call.onThrottled) call.onThrottled();
        return true;
    }
    if (isLost && sent->tries > 0) {
        if (sent->tries != UntilAnswered)
            MVDebug::Log(call.Name() + " retry: " + std::to_string(sent->tries--), MVLogType::GS);
        sent->wasLost = true;
        Repeat(sent);
        return true;
    }
    if (call.kind != BackendCall::Sure) return false;
    LogErrors(call, answer);
    Repeat(sent, 2);
    return true;
}

void RequestRoad::OnFailed(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    if (!sent->isGivenUp) return Fail(*sent, answer);
    sent->isGivenUp = false;
    if (sent->wasLost && backend.myPlayer) backend.playerLoad->UpdateWithCars();
}

// Whoever asked is told.
void RequestRoad::Fail(const SentCall& sent, const BackendAnswer& answer) {
    // What is refused now may have been done at a try whose answer was lost.
    if ((answer.IsLost() || sent.wasLost) && sent.call.kind != BackendCall::Note)
        backend.playerLoad->FallBehind();
    LogErrors(sent.call, answer);
    if (BackendCall::Handler onError = sent.call.onError) onError(answer); // it may ask again
}

// Without a connection it waits, and that is no try. A request for one player must never reach another's
// account.
void RequestRoad::Repeat(const std::shared_ptr<SentCall>& sent, float seconds) {
    auto again = [this, sent] {
        if (sent->IsOver() || (!sent->IsForAnybody() && sent->userId != Services::Backend().UserId())) return;
        // Its work may have been done.
        if (sent->isOvertaken) return backend.playerLoad->UpdateWithCars();
        CanSend(*sent) ? Send(sent) : Repeat(sent);
    };
    backend.WaitForThrottled(again, seconds);
}

// The backend hears of it once it has had time to recover.
void RequestRoad::WasThrottled(const std::string& where) {
    MVDebug::Log("ERROR: was throttled - wait one second to try " + where + " again", MVLogType::GS, true);
    int64_t time = backend.GetCurrentTime().ToEpoch();
    auto onNoted = [time](auto&) {
        MVDebug::Log("Set Throttled flag in gamesparks timestamp was " + std::to_string(time), MVLogType::GS);
    };
    auto tell = [=, this] {
        Send({.request = BackendEvents::log_throttled(time, where),
              .onSuccess = onNoted,
              .errorLog = MVLogType::NONE,
              .kind = BackendCall::Note});
    };
    backend.WaitForThrottled(tell, 8);
}
