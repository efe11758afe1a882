#pragma once
#include "game/social/friends/ShowFriendBase.h"

class BackendAnswer;
class LayoutElement;
class MVButton;

// A row of the friends screen: a friend, or a request that was sent or received.
class ShowFriendBttn : public ShowFriendBase {
public:
    void SetFriend(const Ptr<FriendPlayer>& player) override;
    void SetSendRequest(const std::string& requestID) { SetRequest(requestID, true); }
    void SetReceivedRequest(const std::string& requestID) { SetRequest(requestID, false); }
    // A row that was a request moves among the friends.
    void SetStandardFriend();

    // The delay counts rows.
    void PopIn(int delay, bool scaleInHeight);
    // It leaves the screen's list at once, and shrinks away.
    void RemoveFriendBttn();

    void Bttn_AcceptFriend() override;
    void Bttn_DeclineFriend() override;
    void Bttn_CancelRequest() override;

    void OnDestroyed() override;

private:
    void SetRequest(const std::string& requestID, bool isSent);
    void SetFriendLook();
    static void SetList(const std::vector<Ref<Object>>& list, bool set);
    void SetButtonTopAndButtom(bool set);
    void SetSocialObj(bool set);
    void OnNotAnswered(const BackendAnswer& answer);
    void OnAccepted();
    void OnRequestGone();

    void MoveToPos(std::function<void()> onComplete);
    Object& AddPlaceholder(int position, float height);
    void PopFriendBttn();

    Ref<MVButton> _friendBttn; // the whole row
    Ref<Image> buttonTop, buttonBottom;
    std::vector<Ref<MVButton>> _bttns;
    Ref<LayoutElement> _thisLayoutElement;
    Ref<Text> _socialTMP; // may be missing
    std::vector<Ref<Object>> _requestSentBttns, _requestReceivedBttns;
    std::vector<Ref<Object>> placeholders; // keep its old and its new place while it moves
    bool _isMoving = false, _removing = false;

    SCENE_FIELDS(_friendBttn, buttonTop, buttonBottom, _bttns, _thisLayoutElement, _socialTMP,
                 _requestSentBttns, _requestReceivedBttns)
};
