#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/player/FriendLists.h"
#include <map>

class NativeSocialBttn;
class ShowFriendBttn;
class Template;
class Text;

// The friends screen.
class MVSocial : public Component, public FriendLists {
public:
    static inline Ref<MVSocial> instance;

    // Builds all rows anew.
    void SetUpCanvas();
    // Keeps the rows that are there, and shows what has changed.
    void UpdateCanvas();
    void RemoveFromList(const std::string& friendID) { friendObjs.erase(friendID); }
    // Among the list's children: where the friends begin.
    int GetFriendsListPos() const;
    const Template& GetFriendDummyPrefab() const;

    void Bttn_Facebook();
    void Bttn_GetFriendsList();

    void OnStarted() override;

private:
    static constexpr size_t amountOfFriendsForFacebook = 5;
    bool isSetUp = false;

    ShowFriendBttn& AddRow(const Ptr<FriendPlayer>& player);
    void PlaceLinkBlock();

    Ref<Text> friendId_Text;
    Ref<Object> friendsList_content, noFriendYetObj, _facebookLinkObj, _yourFriendsObj, _loadingObj;
    Ref<NativeSocialBttn> _facebookBttn;
    AssetPtr<Template> friendPrefab, friendDummyPrefab;
    std::map<std::string, Ref<ShowFriendBttn>> friendObjs; // by player id

    SCENE_FIELDS(friendId_Text, friendsList_content, noFriendYetObj, _facebookLinkObj, _yourFriendsObj,
                 _loadingObj, _facebookBttn, friendPrefab, friendDummyPrefab)
    SCENE_OPERATIONS(Bttn_Facebook, Bttn_GetFriendsList)
};
