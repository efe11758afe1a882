#pragma once
#include "engine/core/Event.h"
#include "engine/files/Json.h"
#include "engine/files/secrets/Secrets.h"
#include <functional>
#include <string>
#include <vector>

// The way to the hosted backend, which keeps all accounts and decides every reward and price.
//
// One request gets exactly one answer, on the main thread, in a later frame than it was sent; answers may
// overtake one another. A refusal is named by a KEY of the answer's errors, as {"NotEnoughGreens": true}.
// Some keys concern the road itself:
//   "error": "timeout"          no answer within the limit, or not connected. The work may have been done!
//   "message": "... Throttled"  too many requests. Nothing was done: send it again after a second
//   "InvalidRequest": "..."     the request itself makes no sense; the text tells why
//
// type and what its data holds                          the answer, besides errors and script data
// LogEventRequest: "eventKey", the event's attributes   one of the game's own events (Events.cpp)
// RegistrationRequest: "userName", "password",          a question asked before sign-in, named by "action" of
//     "displayName", all empty                          the script data. The ERRORS hold the answer
// DeviceAuthenticationRequest: "displayName"?           a sign-in
// AuthenticationRequest: "userName", "password"         a sign-in
// FacebookConnectRequest: "accessToken",                a sign-in
//     "doNotCreateNewPlayer", "errorOnSwitch",
//     "doNotLinkToCurrentPlayer", "switchIfPossible"
// GooglePlayConnectRequest: "code", "redirectUri",      a sign-in
//     "displayName", "syncDisplayName",
//     "doNotCreateNewPlayer", "errorOnSwitch"
// SocialDisconnectRequest: "systemId"                   of "FB", "GC", "GY" and "AP"
// ChangeUserDetailsRequest: "newPassword", "userName"?
// PushRegistrationRequest: "deviceOS", "pushId"
// AccountDetailsRequest                                 "userId", "displayName", "externalIds", "currencies",
//                                                       "location" {"country"}, "virtualGoods" {code: amount}
// BuyVirtualGoodsRequest: "shortCode", "quantity",      "boughtItems" [{"shortCode", "quantity"}]
//     "currencyShortCode"
// ConsumeVirtualGoodRequest: "shortCode", "quantity"
// GetUploadedRequest: "uploadId"                        "url"
//
// A sign-in answers "userId" and "displayName". When the login belongs to another account, "switchSummary"
// {"userId", "displayName", "externalIds"} tells whose it is. When it belongs to none and none is wanted, the
// KEY is "doNotCreateNewPlayer", as in the request.
struct BackendRequest {
    explicit BackendRequest(std::string type) : type(std::move(type)) {}

    std::string type;
    Json data = Json::MakeObject(); // keeps the order in which it was filled
    Json scriptData;                // free data for the backend's rules; null is not sent
    // Of one wish, however often it is sent: it is done once, and its answer is told again. So the backend
    // keeps it with the account. Empty: not known.
    std::string mark;
    static constexpr int UsualLimit = 30000;
    int responseLimit = UsualLimit; // milliseconds until the answer is a time-out
};

class BackendAnswer {
public:
    explicit BackendAnswer(Json data) : data(std::move(data)) {}

    bool HasErrors() const { return data.Has("error"); }
    const Json& Errors() const { return data["error"]; }
    // Whether the request was done or not, nobody has heard.
    bool IsLost() const { return Errors()["error"] == Json("timeout"); }
    // It was never sent, for want of a connection. Only the game says so; a service answers "timeout".
    bool IsUnsent() const { return Errors()["error"] == Json("not_connected"); }
    // One of both: the backend has said nothing.
    bool IsUnheard() const { return IsLost() || IsUnsent(); }
    const Json& ScriptData() const { return data["scriptData"]; } // null when absent
    const Json& operator[](std::string_view key) const { return data[key]; }
    const Json& Data() const { return data; }
    std::string Text() const { return MaskedText(data); } // for the log

private:
    Json data;
};

// What the backend tells without being asked. "key" in the data says what has happened.
struct PushedMessage {
    Json data;
    std::string title, subtitle, extensionCode;
};

class BackendSdk {
public:
    using Callback = std::function<void(const BackendAnswer&)>;

    virtual ~BackendSdk() = default;

    // Raised on the main thread. An authentication names the player and comes once for each sign-in, also for
    // the stored session that a new connection takes up again.
    Event<bool> onAvailability;
    Event<const std::string&> onAuthentication;
    Event<const PushedMessage&> onMessage;

    virtual bool IsAvailable() const = 0;
    virtual bool IsAuthenticated() const = 0;
    // Outlives the run, as the session does. Empty after Reset, and once the backend has refused the session:
    // then the game signs in anew. A sign-in sets it before its callback runs.
    virtual std::string UserId() const = 0;

    // Asked at start, once the listeners are in place, and after a loss as often as one likes: it does
    // nothing while connected or while an attempt runs, which must end by itself.
    virtual void Connect() = 0;
    // Ends a running attempt, too. The stored session stays.
    virtual void Disconnect() = 0;
    // Forgets session and user.
    virtual void Reset() = 0;

    virtual void Send(BackendRequest request, Callback callback = {}) = 0;

    bool isPreview = false;      // else the live backend
    bool tracesMessages = false; // logs every request and answer, secrets masked

    std::vector<BackendRequest> durableQueue; // requests to send again; empty as long as none is durable
    bool isDurableQueueRunning = false;
    std::optional<bool> isDurableQueueLoaded;                    // none: it is not kept from run to run
    int durableDrainInterval = 0, durableConcurrentRequests = 0; // 0: without pause, without limit
    int requestQueueCount = 0;                                   // sent, and not answered yet
};
