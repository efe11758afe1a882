#include "game/social/friends/MVSocial.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"
#include "game/social/friends/ShowFriendBttn.h"
#include "game/social/signin/NativeSocialBttn.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/LinkQuestions.h"
#include <set>

REGISTER_COMPONENT(MVSocial);

void MVSocial::OnStarted() {
    instance = this;
    newSocial.clear();
    MVManagers::Backend().social->onFriendsLoaded.Add(this, [this] {
        if (isSetUp) UpdateCanvas();
    });
    Bttn_GetFriendsList();
    friendId_Text->SetText(FillText(Localized("friend_id_x"), MVManagers::MyPlayer()->uuid));
}

void MVSocial::Bttn_GetFriendsList() {
    MVManagers::Backend().social->GetPlayerFriendsList(WhileAlive(this, &MVSocial::SetUpCanvas));
}

void MVSocial::Bttn_Facebook() { LinkQuestions::AskFacebook(); }
int MVSocial::GetFriendsListPos() const { return _yourFriendsObj->SiblingIndex() + 1; }
const Template& MVSocial::GetFriendDummyPrefab() const { return *friendDummyPrefab; }

ShowFriendBttn& MVSocial::AddRow(const Ptr<FriendPlayer>& player) {
    ShowFriendBttn& row = *friendPrefab->Instantiate(friendsList_content.Get()).Get<ShowFriendBttn>();
    row.SetFriend(player);
    friendObjs[player->player_id] = &row;
    return row;
}

void MVSocial::SetUpCanvas() {
    isSetUp = true;
    Tweens::Scale(*_loadingObj, 0, 0.2f).OnComplete([this] { _loadingObj->SetActive(false); });
    for (auto& [id, row] : std::exchange(friendObjs, {})) row->object->Destroy();
    auto add = [this](const Ptr<FriendPlayer>& player) -> ShowFriendBttn* {
        if (friendObjs.contains(player->player_id)) {
            MVDebug::Log("MVSocial already added player " + player->PlayerDisplayName(), MVLogType::ERROR,
                         true);
            return nullptr;
        }
        int place = int(friendObjs.size());
        ShowFriendBttn& row = AddRow(player);
        row.PopIn(place, false);
        return &row;
    };
    for (auto& request : receivedRequests)
        if (auto* row = add(request->requestedFriend)) row->SetReceivedRequest(request->request_id);
    for (auto& request : sendRequests)
        if (auto* row = add(request->requestedFriend)) row->SetSendRequest(request->request_id);
    _yourFriendsObj->SetActive(!friendObjs.empty() && !friendList.empty());
    _yourFriendsObj->MakeLast();
    for (auto& player : friendList) add(player);

    noFriendYetObj->SetActive(friendObjs.empty());
    auto own = MVManagers::MyPlayer();
    _facebookLinkObj->SetActive(own && own->facebook.empty() &&
                                friendObjs.size() < amountOfFriendsForFacebook);
    PlaceLinkBlock();
}

void MVSocial::UpdateCanvas() {
    std::set<std::string> listed;
    auto rowOf = [&](const Ptr<FriendPlayer>& player, bool newOnesFirst) -> ShowFriendBttn& {
        listed.insert(player->player_id);
        if (auto known = friendObjs.find(player->player_id); known != friendObjs.end()) {
            known->second->SetFriend(player);
            return *known->second;
        }
        ShowFriendBttn& row = AddRow(player);
        if (newOnesFirst) row.object->MakeFirst();
        row.PopIn(5, true);
        return row;
    };
    for (auto& request : sendRequests)
        rowOf(request->requestedFriend, true).SetSendRequest(request->request_id);
    for (auto& request : receivedRequests)
        rowOf(request->requestedFriend, true).SetReceivedRequest(request->request_id);
    if (friendList.empty()) {
        _yourFriendsObj->SetActive(false);
    } else if (int requests = int(listed.size()); requests > 0 && !_yourFriendsObj->IsActive()) {
        _yourFriendsObj->SetActive(true);
        _yourFriendsObj->SetSiblingIndex(requests + 1); // the notice of an empty list lies among them
    }
    for (auto& player : friendList) rowOf(player, false).SetStandardFriend();
    for (auto& [id, row] : std::map(friendObjs))
        if (!listed.contains(id)) row->RemoveFriendBttn();

    noFriendYetObj->SetActive(friendObjs.empty());
    PlaceLinkBlock();
}

void MVSocial::PlaceLinkBlock() {
    _facebookLinkObj->MakeLast();
    if (!_facebookLinkObj->IsActive()) return;
    // A fresh link has set the id; the logins follow only with the next load of the player.
    Ptr<GSPlayer> own = MVManagers::MyPlayer();
    bool isLinked = !own->facebook.empty() || own->GetExternalAuthentication(ExternalAuthentication::FB);
    _facebookBttn->SetConnected(isLinked, true);
    _facebookBttn->Get<MVButton>()->SetIsPressed(isLinked);
}
