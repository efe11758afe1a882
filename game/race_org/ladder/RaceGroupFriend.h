#pragma once
#include "engine/core/Event.h"
#include "game/social/friends/ShowFriendBase.h"

class Text;

// A friend's face beside the ladder. A tap opens a tag with the name and the way to the profile.
class RaceGroupFriend : public ShowFriendBase {
public:
    Event<> onToggled;

    void SetFriend(const Ptr<FriendPlayer>& player) override;
    void Fold(bool set);
    // True while the tag is open.
    bool IsFolded() const { return isFolded; }

    void Bttn_ToggleFold();
    void Bttn_ShowThisPlayer();

    void OnUpdate() override;

private:
    bool isFolded = false;

    Ref<Image> _playerArrow;
    Ref<Text> _playerNameText;
    Ref<Object> _nameObj;

    SCENE_FIELDS(_playerArrow, _playerNameText, _nameObj)
    SCENE_OPERATIONS(Bttn_ToggleFold, Bttn_ShowThisPlayer)
};
