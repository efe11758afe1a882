#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

struct Car;
struct FriendPlayer;
struct PlayerAchievementStats;
struct PlayerStats;

// A player's profile, over all scenes. Without a sheet it says that one is still to come.
class ShowFriendAll : public Component {
public:
    void SetShowFriend(bool set, bool isOther);
    void SetFriend(const Ptr<FriendPlayer>&) {}
    void ShowFavoriteCars(const std::vector<Ptr<Car>>&) {}
    void SetFriendStats(const Ptr<PlayerStats>&) {}
    void SetFriendAchievements(const Ptr<PlayerAchievementStats>&) {}
};
