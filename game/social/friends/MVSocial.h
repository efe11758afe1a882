#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/backend/PlayerRecords.h"
#include <map>

class NativeSocialBttn;
class ShowFriendBttn;
class Template;
class Text;

// The friends screen, and what the backend has told of the player's friends.
class MVSocial : public Component {
public:
    // What another player is to the signed-in one; NOT_SET for that one.
    enum class FriendStatus { NOT_SET, NOT_FRIEND, FRIEND, REQUEST_SENT, REGUEST_RECEIVED };

    struct MVFriendRequest {
        Ptr<FriendPlayer> requestedFriend;
        std::string request_id;

        FIELDS(requestedFriend, request_id)
    };

    static inline Ref<MVSocial> instance;
    static inline std::vector<Ptr<FriendPlayer>> friendList;
    static inline std::vector<Ptr<MVFriendRequest>> sendRequests, receivedRequests;
    static inline std::vector<std::string> newSocial; // ids of requests that are shown as new
    static inline bool setFromGameSparks = false;

    // How much waits to be looked at.
    static int GetHighlight() { return int(newSocial.size() + receivedRequests.size()); }
    static void AddToNewSocial(const std::string& requestId);
    // None when it is nobody's of them.
    static Ptr<FriendPlayer> GetFriend(const std::string& friendID);
    static Ptr<FriendPlayer> GetFriendFromFacebookID(const std::string& facebookId);
    static FriendStatus IsFriend(const std::string& player_id);
    // Of the request to or from that player; empty without one.
    static std::string GetRequestId(const std::string& friendID);
    static void RemoveRequest(const std::string& requestID);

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
ENUM_NAMES(MVSocial::FriendStatus, NOT_SET, NOT_FRIEND, FRIEND, REQUEST_SENT, REGUEST_RECEIVED)
