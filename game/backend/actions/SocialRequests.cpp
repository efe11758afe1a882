#include "game/backend/actions/SocialRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/shell/lobby/LobbyHighlights.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/social/friends/MVSocial.h"
#include <algorithm>
#include <set>

void SocialRequests::GetPlayerFriendsList(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::friendlist_get_list(),
                  .operation = "GetPlayerFriendsList",
                  .onSuccess = [=, this](auto& answer) { OnGetFriendsList(answer.ScriptData(), onComplete); },
                  .timeOutTries = onComplete ? BackendCall::UntilAnswered : 0});
}

void SocialRequests::RefreshSocialScreen() {
    if (MVSocial::instance)
        GetPlayerFriendsList([] {
            if (MVSocial::instance) MVSocial::instance->UpdateCanvas();
        });
}

// Each player stands in one list only: friends first, then who has asked.
void SocialRequests::OnGetFriendsList(const Json& data, const Callback<>& onComplete) {
    std::set<std::string> taken;
    auto read = [&]<class T>(const char* key, std::vector<Ptr<T>>& list, auto playerOf) {
        list.clear();
        for (const Json& item : data[key].Items())
            if (auto record = Records::FromJson<T>(item))
                if (Ptr<FriendPlayer> player = playerOf(record);
                    player && taken.insert(player->player_id).second)
                    list.push_back(record);
    };
    auto requested = [](const Ptr<MVSocial::MVFriendRequest>& request) { return request->requestedFriend; };
    read("friendsList", MVSocial::friendList, std::identity());
    read("receivedPending", MVSocial::receivedRequests, requested);
    read("sendPending", MVSocial::sendRequests, requested);
    std::ranges::stable_sort(MVSocial::friendList, std::greater(), [](const Ptr<FriendPlayer>& player) {
        return std::pair(player->online, player->lastSeen);
    });
    MVSocial::newSocial.clear();
    MVSocial::setFromGameSparks = true;
    MVGameSparksAnalysis::SetPlayerFriends(int(data["friendsList"].Size()));
    onComplete();
    if (MVLobby::instance) MVLobby::instance->highlights->SetSocialHighlights();
}

void SocialRequests::OnGetPlayerStats(const Json& data) {
    auto stats = Records::FromJson<PlayerStats>(data);
    if (!stats) return;
    stats->player_id = backend.GetMyPlayerGSID();
    backend.myPlayerStats = stats;
}

static const char* ReasonOfRefusal(const Json& errors) {
    std::string status = errors["declinedCheck.status"].Text().value_or("");
    return errors.Has("CouldNotFindUUID") ? "error_no_friend_found"
           : errors.Has("WaitToRetry")    ? "error_wait"
           : status == "pending"          ? "error_pending"
           : status == "accepted"         ? "error_accepted"
           : status == "declined"         ? "error_declined"
                                          : "quickrace_error";
}

void SocialRequests::RequestFriend(BackendRequest request, const char* operation, Callback<> onComplete,
                                   Callback<const std::string&> onError) {
    backend.Send({.request = std::move(request),
                  .operation = operation,
                  .onSuccess = [=, this](auto&) { GetPlayerFriendsList(onComplete); },
                  .onError = [=](auto& answer) { onError(Localized(ReasonOfRefusal(answer.Errors()))); }});
}

void SocialRequests::RequestFriendFromUUID(const std::string& uuid, Callback<> onComplete,
                                           Callback<const std::string&> onError) {
    RequestFriend(BackendEvents::friendlist_request_friend(uuid, {}), "RequestFriendFromUUID", onComplete,
                  onError);
}

void SocialRequests::RequestFriendFromID(const std::string& friendID, Callback<> onComplete,
                                         Callback<const std::string&> onError) {
    RequestFriend(BackendEvents::friendlist_request_friend({}, friendID), "RequestFriendFromID", onComplete,
                  onError);
}

void SocialRequests::ChangeFriends(BackendRequest request, const char* operation, Callback<> OnComplete,
                                   Callback<> onError) {
    backend.Send({.request = std::move(request),
                  .operation = operation,
                  .onSuccess =
                      [=, this](auto&) {
                          OnComplete();
                          RefreshSocialScreen();
                      },
                  .onError = [=](auto&) { onError(); }});
}

void SocialRequests::AcceptFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                         Callback<> onError) {
    ChangeFriends(BackendEvents::friendlist_accept_request(requestID), "AcceptFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::DeclineFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                          Callback<> onError) {
    ChangeFriends(BackendEvents::friendlist_decline_request(requestID), "DeclineFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::CancelFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                         Callback<> onError) {
    ChangeFriends(BackendEvents::friendlist_cancel_request(requestID), "CancelFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::UnfriendFriend(const std::string& requestID, const std::string& friendID,
                                    Callback<> OnComplete, Callback<> onError) {
    ChangeFriends(BackendEvents::friendlist_unfriend(requestID, friendID), "UnfriendFriend", OnComplete,
                  onError);
}

void SocialRequests::GetPlayerInformation(const std::string& player_id,
                                          Callback<const Ptr<PlayerInformation>&> OnComplete) {
    backend.Send(
        {.request = BackendEvents::friendlist_get_player(player_id),
         .operation = "GetPlayerInformation",
         .onSuccess =
             [=](auto& answer) { OnComplete(Records::FromJson<PlayerInformation>(answer.ScriptData())); },
         .onError = [=](auto&) { OnComplete(nullptr); }});
}
