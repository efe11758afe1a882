#pragma once
#include "game/social/friends/MVSocial.h"
#include "game/social/friends/ShowFriendBase.h"

class BackendAnswer;
class AchievementProgress;
class CanvasGroup;
class FavoriteCars;
class MVButton;
class ScrollView;
class ShowFriendStat;
struct Car;
struct PlayerInformation;

// A player's profile, over all scenes; MVMessage::ShowAPlayer opens it. It counts as shown while its object
// is active.
class ShowFriendAll : public ShowFriendBase {
public:
    // The buttons that are offered to players of one relation.
    struct ShowFriendStatus {
        MVSocial::FriendStatus status = MVSocial::FriendStatus::NOT_SET;
        Ref<Object> bttnsObj;

        FIELDS(status, bttnsObj)
    };

    // With what is known of the player by now; the rest is asked for.
    void Open(const Ptr<FriendPlayer>& player);
    // Ignored while it opens or closes.
    void SetShowFriend(bool set, bool withTopBar);
    void HideAtOnce();

    void OnStarted() override;

    void SetFriend(const Ptr<FriendPlayer>& player) override;
    void ShowFavoriteCars(const std::vector<Ptr<Car>>& carFavorites);
    // None empties them.
    void SetFriendStats(const Ptr<PlayerStats>& newStats);
    void SetFriendAchievements(const Ptr<PlayerAchievementStats>& achievementStats);
    // Nothing more will come.
    void HideLoading();

    void Bttn_HideShowFriend() { SetShowFriend(false, !IsShowingOwnPlayer()); }
    void Bttn_Requestfriend() override;
    void Bttn_AcceptFriend() override;
    void Bttn_DeclineFriend() override;
    void Bttn_CancelRequest() override;
    void Bttn_Unfriend() override;
    void Bttn_Achievements();

private:
    void AskForProfile(const std::string& playerId);
    void FillProfile(const PlayerInformation& information);
    bool IsShowingOwnPlayer() const { return isOwnPlayer; }
    void SetStatus(MVSocial::FriendStatus status);
    void SetStat(SocialStat stat, int value, float delay);
    void SetFriendsSince(const FriendPlayer& player, bool isFriend);
    Routine CountClaimsIE();

    // False when there is no request to act on; else the buttons rest until the answer.
    bool TakeRequest();
    // What follows a success, unless somebody else is shown by then.
    std::function<void()> Becomes(MVSocial::FriendStatus status);
    std::function<void(const BackendAnswer&)> Stays(); // and the player is told why
    void UnfriendYes();
    void OnError(const std::string& error);

    bool isOwnPlayer = false;
    Ref<Object> _divisionObj, _unfriendObj, _backObj, _loadingObj, _achievementProgressObj;
    Ref<Object> _topRectTransform, _requestFriendBttn;
    Ref<AchievementProgress> _achievementProgress;
    Ref<MVButton> _achievementButton;
    Ref<Text> _frendsSince_TMP;
    Ref<CanvasGroup> _backgroundCanvasGroup;
    Ref<ScrollView> _scrollRect;
    Ref<FavoriteCars> favoriteCars;
    std::vector<Ref<ShowFriendStat>> showFriendStats;
    std::vector<ShowFriendStatus> showFriendStatus;
    bool _fading = false;

    SCENE_FIELDS(_divisionObj, _unfriendObj, _backObj, _loadingObj, _achievementProgressObj,
                 _topRectTransform, _requestFriendBttn, _achievementProgress, _achievementButton,
                 _frendsSince_TMP, _backgroundCanvasGroup, _scrollRect, favoriteCars, showFriendStats,
                 showFriendStatus)
    SCENE_OPERATIONS(Bttn_HideShowFriend, Bttn_Achievements)
};
