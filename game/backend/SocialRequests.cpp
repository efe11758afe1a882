#include "game/backend/SocialRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/shell/MVLobby.h"
#include "game/social/MVSocial.h"
#include <algorithm>
#include <set>

void SocialRequests::GetPlayerFriendsList(Callback<> onComplete) {
    backend.Send(
        {.request = BackendEvents::friendlist_get_list(),
         .operation = "GetPlayerFriendsList",
         .onSuccess = [=, this](auto& answer) { OnGetFriendsList(answer.ScriptData(), onComplete); }});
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
    if (MVLobby::instance) MVLobby::instance->SetSocialHighlights();
}

void SocialRequests::OnGetPlayerStats(const Json& data) {
    auto stats = Records::FromJson<PlayerStats>(data);
    if (!stats) return;
    stats->player_id = backend.GetMyPlayerGSID();
    backend.myPlayerStats = stats;
}
