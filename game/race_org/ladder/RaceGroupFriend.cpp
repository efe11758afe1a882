#include "game/race_org/ladder/RaceGroupFriend.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/races/RaceGroup.h"
#include "game/social/friends/MVSocial.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(RaceGroupFriend, ShowFriendBase);

void RaceGroupFriend::SetFriend(const Ptr<FriendPlayer>& player) {
    ShowFriendBase::SetFriend(player);
    object->name = player->PlayerDisplayName();
    if (!player->race_performance) return;
    const RaceGroup& group = RaceGroup::OfRank(player->race_performance->score_rank);
    _playerImageRim->SetColor(group.raceGroupColorLighter);
    _playerArrow->SetColor(group.raceGroupColorLighter);
    _playerNameText->SetColor(group.raceGroupColor);
}

void RaceGroupFriend::Fold(bool set) {
    isFolded = set;
    _nameObj->SetActive(true);
    Tweens::Cancel(*_nameObj);
    Tweens::Scale(*_nameObj, set ? 1.0f : 0.0f, 0.15f).With(Ease::QuadOut);
}

void RaceGroupFriend::Bttn_ToggleFold() {
    Fold(!isFolded);
    onToggled.Raise();
}

void RaceGroupFriend::Bttn_ShowThisPlayer() {
    TooltipsHandler::HideTooltips();
    if (auto player = MVSocial::GetFriend(thisPlayerID)) MVMessage::instance->ShowAPlayer(player);
    Fold(false);
}

// Those beside it make room for the tag.
void RaceGroupFriend::OnUpdate() {
    RectTransform& rect = object->GetRect();
    float width = rect.Size().x, target = isFolded ? _nameObj->GetRect().Size().x + 25 : 46;
    if (std::abs(target - width) > 0.1f) rect.SetWidth(Lerp(width, target, Clamp01(15 * Clock::FrameTime())));
}
