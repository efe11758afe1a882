#pragma once
#include "game/social/friends/ShowFriendBase.h"

// One of the numbers on a profile.
class ShowFriendStat : public Component {
public:
    ShowFriendBase::SocialStat stat = ShowFriendBase::SocialStat::NONE;

    // Counts up to it.
    void SetToStat(int value, float delay);
    void SetEmpty();

    void OnEnabled() override;

private:
    std::string Header() const;

    Ref<Text> header_TMP, value_TMP;

    SCENE_FIELDS(stat, header_TMP, value_TMP)
};
