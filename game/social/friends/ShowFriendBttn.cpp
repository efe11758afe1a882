#include "game/social/friends/ShowFriendBttn.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVManagers.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/social/friends/MVSocial.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(ShowFriendBttn, ShowFriendBase);

// A row without height also takes back the list's spacing.
static constexpr float FriendRowHeight = 120, NoRowHeight = -33;

static void SetRowHeight(Object& row, float height) {
    row.Get<LayoutElement>()->SetPreferredHeight(height);
    row.GetRect().SetHeight(height);
}

void ShowFriendBttn::SetFriend(const Ptr<FriendPlayer>& player) {
    ShowFriendBase::SetFriend(player);
    for (auto& button : _bttns) button->GetButtonHold().SetCheckForScroll(true);
    _friendBttn->GetButtonHold().SetCheckForScroll(true);
    _friendBttn->OnAnimateUpCompleted.Replace([player] { MVMessage::instance->ShowAPlayer(player); });
    if (!_socialTMP) return;
    const Ptr<Social>& activity = player->social;
    _socialTMP->SetText(activity ? activity->GetSocialString() : "");
    bool hasScanned = activity && activity->socialType == "SCAN" && !activity->uni_key.empty();
    _carNameAndTag->object->SetActive(hasScanned);
    if (!hasScanned) return;
    _carNameAndTag->SetToUnicar(activity->uni_key);
    _carNameAndTag->SetFitInParent();
}

void ShowFriendBttn::SetRequest(const std::string& requestID, bool isSent) {
    thisRequestID = requestID;
    SetList(isSent ? _requestReceivedBttns : _requestSentBttns, false); // first, as they share parts
    SetList(isSent ? _requestSentBttns : _requestReceivedBttns, true);
    SetButtonTopAndButtom(false);
    SetSocialObj(false);
}

void ShowFriendBttn::SetStandardFriend() {
    if (thisRequestID.empty())
        SetFriendLook();
    else
        MoveToPos([this] { SetFriendLook(); });
}

void ShowFriendBttn::SetFriendLook() {
    SetList(_requestSentBttns, false);
    SetList(_requestReceivedBttns, false);
    SetButtonTopAndButtom(true);
    SetSocialObj(true);
}

void ShowFriendBttn::SetList(const std::vector<Ref<Object>>& list, bool set) {
    for (auto& part : list) part->SetActive(set);
}

void ShowFriendBttn::SetButtonTopAndButtom(bool set) {
    buttonTop->SetEnabled(set);
    buttonBottom->SetAlpha(set);
}

void ShowFriendBttn::SetSocialObj(bool set) {
    _onlineImage->object->SetActive(set);
    _lastOnlineTMP->object->SetActive(set);
    if (_socialTMP) _socialTMP->object->SetActive(set);
    if (!set) _carNameAndTag->object->SetActive(false); // the request's buttons take its place
}

// --- Requests

void ShowFriendBttn::Bttn_AcceptFriend() {
    if (std::exchange(_interactable, false))
        MVManagers::Backend().social->AcceptFriendRequest(thisRequestID,
                                                          WhileAlive(this, &ShowFriendBttn::OnAccepted),
                                                          WhileAlive(this, &ShowFriendBttn::OnNotAnswered));
}

void ShowFriendBttn::Bttn_DeclineFriend() {
    if (std::exchange(_interactable, false))
        MVManagers::Backend().social->DeclineFriendRequest(thisRequestID,
                                                           WhileAlive(this, &ShowFriendBttn::OnRequestGone),
                                                           WhileAlive(this, &ShowFriendBttn::OnNotAnswered));
}

void ShowFriendBttn::Bttn_CancelRequest() {
    if (std::exchange(_interactable, false))
        MVManagers::Backend().social->CancelFriendRequest(thisRequestID,
                                                          WhileAlive(this, &ShowFriendBttn::OnRequestGone),
                                                          WhileAlive(this, &ShowFriendBttn::OnNotAnswered));
}

void ShowFriendBttn::OnNotAnswered(const BackendAnswer& answer) {
    _interactable = true;
    RequestProblem::TellBriefly(answer);
}

void ShowFriendBttn::OnAccepted() {
    _friendBttn->SetHighlight(true);
    SetStandardFriend();
}

void ShowFriendBttn::OnRequestGone() {
    RemoveFriendBttn();
    MVSocial::RemoveRequest(thisRequestID);
}

// --- Motion

void ShowFriendBttn::PopIn(int delay, bool scaleInHeight) {
    GetTransform().SetLocalScale(0);
    Tweens::Scale(*object, 1, 0.2f).Delay(float(delay) * 0.05f).With(Ease::Spring);
    if (!scaleInHeight) return;
    SetRowHeight(*object, NoRowHeight);
    Tweens::Value(this, NoRowHeight, FriendRowHeight, 0.1f, [this](float height) {
        SetRowHeight(*object, height);
    }).With(Ease::QuadIn);
}

Object& ShowFriendBttn::AddPlaceholder(int position, float height) {
    Object& placeholder = MVSocial::instance->GetFriendDummyPrefab().Instantiate(object->Parent());
    placeholder.SetSiblingIndex(position);
    SetRowHeight(placeholder, height);
    placeholders.emplace_back(&placeholder);
    return placeholder;
}

void ShowFriendBttn::MoveToPos(std::function<void()> onComplete) {
    if (_removing || std::exchange(_isMoving, true)) return;
    _thisLayoutElement->SetIgnored(true);
    Vec3 from = GetTransform().LocalPosition();
    Object& start = AddPlaceholder(object->SiblingIndex(), FriendRowHeight);
    Object& target = AddPlaceholder(MVSocial::instance->GetFriendsListPos(), NoRowHeight);
    target.transform.SetLocalPosition(from); // until the list has placed it
    object->SetSiblingIndex(target.SiblingIndex());
    constexpr float Growth = FriendRowHeight - NoRowHeight;
    Tweens::Value(this, 0, 1, 0.75f,
                  [this, from, &start, &target](float share) {
                      GetTransform().SetLocalPosition(
                          Lerp(from, target.transform.LocalPosition(), Clamp01(share)));
                      SetRowHeight(target, NoRowHeight + share * Growth);
                      SetRowHeight(start, FriendRowHeight - share * Growth);
                  })
        .With(Ease::Spring)
        .OnComplete([=, this] {
            _thisLayoutElement->SetIgnored(false);
            DestroyAll(placeholders);
            _isMoving = false;
            onComplete();
            PopFriendBttn();
        });
}

void ShowFriendBttn::PopFriendBttn() {
    auto swell = [this](float size) {
        _thisLayoutElement->SetPreferredHeight(size * FriendRowHeight);
        GetTransform().SetLocalScale(size);
    };
    Tweens::Value(this, 1, 1.03f, 0.1f, swell).With(Ease::QuadIn);
    Tweens::Value(this, 1.03f, 1, 0.1f, swell).Delay(0.1f).With(Ease::QuadOut);
}

void ShowFriendBttn::RemoveFriendBttn() {
    if (std::exchange(_removing, true)) return;
    MVSocial::instance->RemoveFromList(thisPlayerID);
    Tweens::CancelAll(*object);
    float height = object->GetRect().Size().y;
    Tweens::Value(this, 1, 0, 0.2f,
                  [=, this](float size) {
                      SetRowHeight(*object, Lerp(NoRowHeight, height, size));
                      GetTransform().SetLocalScale(size);
                  })
        .With(Ease::QuadIn)
        .OnComplete([this] { object->Destroy(); });
}

void ShowFriendBttn::OnDestroyed() { DestroyAll(placeholders); }
