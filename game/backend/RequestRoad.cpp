#include "game/backend/RequestRoad.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Guid.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"

struct RequestRoad::SentCall {
    BackendCall call;
    std::string userId;     // who was signed in
    Ptr<GSPlayer> record;   // of whoever was loaded
    bool wasLost = false;   // no answer came, and it was sent again
    bool isGivenUp = false; // whoever waited was told that no answer came

    bool HadRecord() const { return record && record->player_id == userId; }
    bool IsForAnybody() const { return call.request.type == "RegistrationRequest"; }
    bool IsOver() const { return isGivenUp && call.isPassing; }
    bool IsSameWish(const SentCall& other) const {
        const BackendRequest &own = call.request, &asked = other.call.request;
        return userId == other.userId && own.type == asked.type && own.data == asked.data &&
               own.scriptData == asked.scriptData;
    }
};

static BackendAnswer NoAnswer(const char* reason) { return BackendAnswer({{"error", {{"error", reason}}}}); }

void RequestRoad::Send(BackendCall call) {
    constexpr int AwaitedLimit = 8000;
    if (call.isAwaited) call.timeOutTries = std::max(call.timeOutTries, 1);
    if (call.isForSure) call.timeOutTries = BackendCall::UntilAnswered;
    if (call.timeOutTries > 0 && call.request.responseLimit == BackendRequest::UsualLimit)
        call.request.responseLimit = AwaitedLimit;
    auto sent = std::make_shared<SentCall>(std::move(call), Services::Backend().UserId(), backend.myPlayer);
    sent->call.request.mark = Guid::Random().ToText();
    if (!sent->call.isAwaited) return Send(sent);
    if (CanSend(*sent) || sent->call.isEarned) return Await(sent);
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
        if (auto former = each.lock(); former && former->isGivenUp && former->IsSameWish(wish)) return former;
    return nullptr;
}

void RequestRoad::GiveUp(const std::shared_ptr<SentCall>& sent) {
    if (HasLeft(*sent)) return;
    sent->isGivenUp = true;
    std::erase_if(late, [](auto& former) { return former.expired(); });
    if (!sent->call.isPassing) late.push_back(sent);
    Fail(*sent, NoAnswer("timeout"));
}

// A sign-in and what is asked before it need no player.
bool RequestRoad::CanSend(const SentCall& sent) {
    return sent.userId.empty() || sent.IsForAnybody() ? Services::Backend().IsAvailable()
                                                      : backend.IsOnlineAndConnected();
}

void RequestRoad::Send(const std::shared_ptr<SentCall>& sent) {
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
    if (answer.HasErrors()) return OnErrors(sent, answer);
    // The work may have been done at the first try. A record that has come since holds it already, and would
    // get it once more from the answer.
    bool isCounted = sent->wasLost && sent->record != backend.myPlayer;
    sent->isGivenUp = false;
    if (sent->call.onSuccess) sent->call.onSuccess(answer);
    if (isCounted) backend.playerLoad->UpdatePlayerDetails();
}

void RequestRoad::OnErrors(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    BackendCall& call = sent->call;
    if (call.logsRepeats) LogErrors(call, answer);
    bool isLost = answer.IsLost();
    if (isLost) backend.CountTimeOut();
    if (IsThrottled(answer) && call.isRepeated) {
        Repeat(sent);
        WasThrottled(call.operation);
        if (call.onThrottled) call.onThrottled();
        return;
    }
    if (isLost && call.timeOutTries > 0) {
        if (call.timeOutTries != BackendCall::UntilAnswered)
            MVDebug::Log(call.Name() + " retry: " + std::to_string(call.timeOutTries--), MVLogType::GS);
        sent->wasLost = true;
        return Repeat(sent);
    }
    if (call.isForSure) return Repeat(sent, 2);
    if (!sent->isGivenUp) return Fail(*sent, answer);
    sent->isGivenUp = false;
    if (sent->wasLost && call.isMissed) backend.playerLoad->UpdateWithCars();
}

// Whoever asked is told.
void RequestRoad::Fail(const SentCall& sent, const BackendAnswer& answer) {
    // What is refused now may have been done at a try whose answer was lost.
    if ((answer.IsLost() || sent.wasLost) && sent.call.isMissed) backend.playerLoad->FallBehind();
    if (!sent.call.logsRepeats) LogErrors(sent.call, answer);
    if (BackendCall::Handler onError = sent.call.onError) onError(answer); // it may ask again
}

// Without a connection it waits, and that is no try. A request for one player must never reach another's
// account.
void RequestRoad::Repeat(const std::shared_ptr<SentCall>& sent, float seconds) {
    auto again = [this, sent] {
        if (sent->IsOver() || (!sent->IsForAnybody() && sent->userId != Services::Backend().UserId())) return;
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
              .isRepeated = false,
              .isMissed = false});
    };
    backend.WaitForThrottled(tell, 8);
}
