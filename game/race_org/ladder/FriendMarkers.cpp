#include "game/race_org/ladder/FriendMarkers.h"
#include "engine/core/math/Random.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "game/data/player/PlayerRecords.h"
#include "game/race_org/ladder/MVRaceGroups.h"
#include "game/race_org/ladder/RaceGroupFriend.h"
#include <algorithm>

REGISTER_COMPONENT(FriendMarkers);

void FriendMarkers::Show(std::vector<Ptr<FriendPlayer>> friends) {
    constexpr float maxFriendOverlay = 25;
    constexpr int MostInGroup = 3;
    auto pointsOf = [](auto& player) {
        return player->race_performance ? player->race_performance->p_score : 0;
    };
    std::ranges::stable_sort(friends, std::greater(), pointsOf);
    Object* group = nullptr;
    for (auto& player : friends) {
        float y = MVRaceGroups::HeightOfPoints(pointsOf(player));
        if (!group || group->GetRect().AnchoredPosition().y - y >= maxFriendOverlay) {
            group = &groupTemplate->Instantiate(object);
            group->GetRect().SetAnchoredPosition({-25, y});
        }
        if (group->ChildCount() < MostInGroup) AddMarker(player, *group);
    }
}

void FriendMarkers::AddMarker(const Ptr<FriendPlayer>& player, Object& group) {
    auto& marker = *markerTemplate->Instantiate(&group).Get<RaceGroupFriend>();
    marker.SetFriend(player);
    marker.onToggled.Add(this, [this, &marker] { OnFoldOutFriend(marker); });
    marker.object->MakeFirst(); // the best one stays next to the bar
    marker.GetTransform().SetLocalScale(0);
    Tweens::Scale(*marker.object, 1, 0.2f).Delay(Random::Range(0.6f, 1.2f)).With(Ease::Spring);
    raceGroupFriends.emplace_back(&marker);
}

void FriendMarkers::OnFoldOutFriend(const RaceGroupFriend& pressed) {
    if (!pressed.IsFolded()) return;
    pressed.object->Parent()->MakeLast(); // over its neighbours
    for (auto& marker : raceGroupFriends)
        if (marker.Get() != &pressed && marker->IsFolded()) marker->Fold(false);
}
