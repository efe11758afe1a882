#include "game/social/profile/ShowFriendAll.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/progression/achievements/AchievementProgress.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/social/profile/FavoriteCars.h"
#include "game/social/profile/ShowFriendStat.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(ShowFriendAll, ShowFriendBase);

using FriendStatus = MVSocial::FriendStatus;

void ShowFriendAll::SetShowFriend(bool set, bool withTopBar) {
    if (std::exchange(_fading, true)) return;
    TooltipsHandler::HideTooltips();
    _backObj->SetActive(set);
    object->SetActive(true);
    _scrollRect->StopMovement();
    _scrollRect->SetEnabled(set);
    RectTransform& content = _scrollRect->Content()->GetRect();
    if (set) {
        Tweens::Cancel(*_loadingObj);
        _loadingObj->transform.SetLocalScale(1);
        _loadingObj->SetActive(true);
        favoriteCars->ClearCars();
        content.SetAnchoredPosition({0, -500}); // the view pulls it up
    }
    _topRectTransform->SetActive(withTopBar);
    auto fade = [=, this, &content, start = content.AnchoredPosition().y](float shown) {
        _backgroundCanvasGroup->SetAlpha(shown);
        _topRectTransform->GetRect().SetAnchoredY((1 - shown) * 200);
        if (!set) content.SetAnchoredY(start - (1 - shown) * 1500);
    };
    fade(!set);
    Tweens::Value(this, !set, set, 0.2f, fade).With(Ease::QuadOut).Unscaled().OnComplete([=, this] {
        _fading = false;
        object->SetActive(set);
    });
}

void ShowFriendAll::OnStarted() {
    MVSceneloader::instance->onSceneLeft.Add(this, [this](SCENES next) {
        if (next == SCENES::MVSignUp) HideAtOnce();
    });
    MVSceneloader::instance->onSceneLoaded.Add(this, [this](SCENES) { HideAtOnce(); });
}

void ShowFriendAll::HideAtOnce() {
    if (!object->IsActive()) return;
    favoriteCars->ClosePopup(); // it holds the shared back button
    Tweens::Cancel(*this);
    _fading = false;
    object->SetActive(false);
}

// --- What it shows

void ShowFriendAll::Open(const Ptr<FriendPlayer>& player) {
    SetShowFriend(true, !player->IsDevicePlayer());
    SetFriend(player);
    AskForProfile(player->player_id);
}

void ShowFriendAll::AskForProfile(const std::string& playerId) {
    auto isAwaited = [this, playerId] { return playerId == thisPlayerID && object->IsActive(); };
    auto askAgain = [=, this] {
        if (isAwaited()) AskForProfile(playerId);
    };
    auto onAnswer = [=, this](const Ptr<PlayerInformation>& information) {
        if (!isAwaited()) return;
        HideLoading();
        if (information && information->player) return FillProfile(*information);
        MainQueue::After(3000, askAgain, this);
    };
    MVManagers::Backend().social->GetPlayerInformation(playerId, WhileAlive(this, onAnswer));
}

void ShowFriendAll::FillProfile(const PlayerInformation& information) {
    std::vector<Ptr<Car>> cars;
    for (auto& record : information.carList)
        if (record) cars.push_back(Car::GetCarFromCardata(record));
    if (auto known = MVSocial::GetFriend(thisPlayerID)) information.player->requestId = known->requestId;
    SetFriend(information.player);
    ShowFavoriteCars(cars);
    SetFriendStats(information.playerStats);
    if (MVManagers::Settings()->achievements.isEnabled())
        SetFriendAchievements(information.playerAchievements);
}

void ShowFriendAll::SetFriend(const Ptr<FriendPlayer>& player) {
    _interactable = true;
    isOwnPlayer = player->IsDevicePlayer();
    Get<Cover>()->counters = isOwnPlayer ? Cover::Counters::SHOW : Cover::Counters::KEEP;
    _achievementButton->SetIsPressed(!IsShowingOwnPlayer());
    _achievementButton->GetButtonHold().SetCheckForScroll(true);
    _divisionObj->SetActive(bool(player->race_performance));
    bool hasAchievements = MVManagers::Settings()->achievements.isEnabled();
    _achievementProgressObj->SetActive(hasAchievements);
    if (hasAchievements)
        _achievementProgress->SetProgressAmount(PlayerAchievementStats::GetEmptyAchievementDictionary());
    ShowFriendBase::SetFriend(player);
    SetFriendStats(nullptr);
    FriendStatus status = MVSocial::IsFriend(player->player_id);
    SetStatus(status);
    _unfriendObj->SetActive(status == FriendStatus::FRIEND && !player->requestId.empty());
    SetFriendsSince(*player, status == FriendStatus::FRIEND);
    favoriteCars->SetOwner(player->PlayerDisplayName());
}

void ShowFriendAll::SetFriendsSince(const FriendPlayer& player, bool isFriend) {
    auto since = isFriend ? player.friendsSince : MVTimeHandler::ConvertToEpoc(DateTime::UtcNow());
    _frendsSince_TMP->SetText(
        since ? FillText(Localized("friende_since"), MVTimeHandler::FormatDateTime(*since, true)) : "");
}

void ShowFriendAll::SetStatus(FriendStatus status) {
    _frendsSince_TMP->object->SetActive(status == FriendStatus::FRIEND);
    for (auto& group : showFriendStatus) group.bttnsObj->SetActive(group.status == status);
}

void ShowFriendAll::ShowFavoriteCars(const std::vector<Ptr<Car>>& carFavorites) {
    favoriteCars->ShowFavoriteCars(carFavorites);
}

void ShowFriendAll::SetFriendStats(const Ptr<PlayerStats>& newStats) {
    if (!newStats) {
        for (auto& widget : showFriendStats) widget->SetEmpty();
        return;
    }
    HideLoading();
    SetStat(SocialStat::MISSIONS, newStats->missions_completed, 0.2f);
    SetStat(SocialStat::WINS, newStats->races_won, 0.4f);
    SetStat(SocialStat::CARS, newStats->cars_available, 0.6f);
}

void ShowFriendAll::SetStat(SocialStat stat, int value, float delay) {
    for (auto& widget : showFriendStats)
        if (widget->stat == stat) widget->SetToStat(value, delay);
}

void ShowFriendAll::HideLoading() {
    Tweens::Cancel(*_loadingObj);
    Tweens::Scale(*_loadingObj, 0, 0.15f).With(Ease::Spring).Unscaled().OnComplete([this] {
        _loadingObj->SetActive(false);
    });
}

void ShowFriendAll::SetFriendAchievements(const Ptr<PlayerAchievementStats>& achievementStats) {
    if (achievementStats)
        _achievementProgress->SetProgressAmount(achievementStats->GetAchievementDictionary());
}

void ShowFriendAll::Bttn_Achievements() {
    if (!IsShowingOwnPlayer() || !object->IsActive()) return; // it may have been closed meanwhile
    ShowAchievements::instance->ShowPlayerAchievements(true);
    Start(CountClaimsIE());
}

// Goals may be claimed on the screen that lies over this one.
Routine ShowFriendAll::CountClaimsIE() {
    co_await Until{[] { return !ShowAchievements::instance->IsShowingAchievements(); }};
    MVManagers::Backend().social->GetPlayerInformation(
        thisPlayerID,
        WhileAlive(this, [this, asked = thisPlayerID](const Ptr<PlayerInformation>& information) {
            if (information && asked == thisPlayerID) SetFriendAchievements(information->playerAchievements);
        }));
}

// --- Friendship

std::function<void()> ShowFriendAll::Becomes(FriendStatus status) {
    return WhileAlive(this, [this, status, asked = thisPlayerID] {
        if (asked != thisPlayerID) return;
        _interactable = true;
        SetStatus(status);
        _unfriendObj->SetActive(false);
    });
}

std::function<void(const BackendAnswer&)> ShowFriendAll::Stays() {
    return WhileAlive(this, [this, asked = thisPlayerID](const BackendAnswer& answer) {
        if (asked != thisPlayerID) return;
        _interactable = true;
        RequestProblem::TellBriefly(answer);
    });
}

void ShowFriendAll::Bttn_Requestfriend() {
    if (!_interactable) return;
    TooltipsHandler::HideTooltips();
    MVManagers::Backend().social->RequestFriendFromID(thisPlayerID, Becomes(FriendStatus::REQUEST_SENT),
                                                      WhileAlive(this, &ShowFriendAll::OnError));
}

void ShowFriendAll::OnError(const std::string& error) {
    if (error.empty() || !_requestFriendBttn->IsActiveInScene()) return;
    TooltipsHandler::ShowTooltip(error, *_requestFriendBttn)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(45)
        .SetAutodisable(3)
        .Start();
}

bool ShowFriendAll::TakeRequest() {
    if (!_interactable) return false;
    thisRequestID = MVSocial::GetRequestId(thisPlayerID);
    _interactable = thisRequestID.empty();
    return !thisRequestID.empty();
}

void ShowFriendAll::Bttn_AcceptFriend() {
    if (TakeRequest())
        MVManagers::Backend().social->AcceptFriendRequest(thisRequestID, Becomes(FriendStatus::FRIEND),
                                                          Stays());
}

void ShowFriendAll::Bttn_DeclineFriend() {
    if (TakeRequest())
        MVManagers::Backend().social->DeclineFriendRequest(thisRequestID, Becomes(FriendStatus::NOT_FRIEND),
                                                           Stays());
}

void ShowFriendAll::Bttn_CancelRequest() {
    if (TakeRequest())
        MVManagers::Backend().social->CancelFriendRequest(thisRequestID, Becomes(FriendStatus::NOT_FRIEND),
                                                          Stays());
}

void ShowFriendAll::Bttn_Unfriend() {
    auto player = MVSocial::GetFriend(thisPlayerID);
    if (!_interactable || !player) return;
    // The question is about this player alone.
    auto unfriend = [this, asked = thisPlayerID] {
        if (asked == thisPlayerID) UnfriendYes();
    };
    MVMessage::ShowQuestion(Localized("unfriend"),
                            FillText(Localized("unfriend_text"), Verbatim(player->PlayerDisplayName())))
        .SetMessageIcon(MessageIcons::DELETE_RACE)
        .SetForceMessage(true) // also after a race
        .AddButton(Localized("yes"), WhileAlive(this, unfriend), ButtonStyle::SMALL)
        .AddButton(Localized("no"), {}, ButtonStyle::NORMAL)
        .EnqeueMVMessageInstance();
}

void ShowFriendAll::UnfriendYes() {
    _interactable = false;
    if (auto player = MVSocial::GetFriend(thisPlayerID); player && !player->requestId.empty())
        MVManagers::Backend().social->UnfriendFriend(player->requestId, thisPlayerID,
                                                     Becomes(FriendStatus::NOT_FRIEND), Stays());
}
