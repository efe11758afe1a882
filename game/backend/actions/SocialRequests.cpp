#include "game/backend/actions/SocialRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/player/FriendLists.h"
#include <algorithm>
#include <set>

void SocialRequests::GetPlayerFriendsList(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::friendlist_get_list(),
                  .operation = "GetPlayerFriendsList",
                  .onSuccess = [=, this](auto& answer) { OnGetFriendsList(answer.ScriptData(), onComplete); },
                  .kind = onComplete ? BackendCall::Sure : BackendCall::Plain});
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
    auto requested = [](const Ptr<FriendLists::MVFriendRequest>& request) {
        return request->requestedFriend;
    };
    read("friendsList", FriendLists::friendList, std::identity());
    read("receivedPending", FriendLists::receivedRequests, requested);
    read("sendPending", FriendLists::sendRequests, requested);
    std::ranges::stable_sort(FriendLists::friendList, std::greater(), [](const Ptr<FriendPlayer>& player) {
        return std::pair(player->online, player->lastSeen);
    });
    FriendLists::newSocial.clear();
    FriendLists::setFromGameSparks = true;
    MVGameSparksAnalysis::SetPlayerFriends(int(data["friendsList"].Size()));
    onFriendsLoaded.Raise();
    onComplete();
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
                  .onError =
                      [=](auto& answer) {
                          onError(answer.IsUnsent() ? ""
                                  : answer.IsLost() ? Localized(LostAnswer::Explain().reason)
                                                    : Localized(ReasonOfRefusal(answer.Errors())));
                      },
                  .kind = BackendCall::Wish});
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
                                   OnFailed onError) {
    backend.Send({.request = std::move(request),
                  .operation = operation,
                  .onSuccess =
                      [=, this](auto&) {
                          OnComplete();
                          GetPlayerFriendsList();
                      },
                  .onError =
                      [=, this](auto& answer) {
                          onError(answer);
                          GetPlayerFriendsList(); // it may have been answered elsewhere
                      },
                  .kind = BackendCall::Wish});
}

void SocialRequests::AcceptFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                         OnFailed onError) {
    ChangeFriends(BackendEvents::friendlist_accept_request(requestID), "AcceptFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::DeclineFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                          OnFailed onError) {
    ChangeFriends(BackendEvents::friendlist_decline_request(requestID), "DeclineFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::CancelFriendRequest(const std::string& requestID, Callback<> OnComplete,
                                         OnFailed onError) {
    ChangeFriends(BackendEvents::friendlist_cancel_request(requestID), "CancelFriendRequest", OnComplete,
                  onError);
}

void SocialRequests::UnfriendFriend(const std::string& requestID, const std::string& friendID,
                                    Callback<> OnComplete, OnFailed onError) {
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
         .onError = [=](auto&) { OnComplete(nullptr); },
         .kind = BackendCall::Patient});
}
