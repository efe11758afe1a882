#include "game/social/profile/ShowFriendSwiper.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/social/profile/FavoriteCarStage.h"
#include "game/social/profile/FavoriteCars.h"
#include "game/ui/MVMessage.h"

REGISTER_COMPONENT(ShowFriendSwiper, SwipableMenu);

void ShowFriendSwiper::OnSwipe(SwipeDirection direction) {
    swipePos = 0;
    if (MVMessage::IsShowingMessage() || ShowAchievements::instance->IsShowingAchievements()) return;
    if (direction != SwipeDirection::NONE)
        favoriteCars->ChangeCar(direction == SwipeDirection::RIGHT ? 1 : -1);
}

void ShowFriendSwiper::UpdateSwipe() {
    if (!swipeController->IsSwiping()) swipePos = 0;
    lerpedPos = Lerp(lerpedPos, swipePos, Clamp01(10 * Clock::FrameTime()));
    Transform& points = favoriteCars->Stage().CameraPointsParent().transform;
    points.SetLocalPosition({lerpedPos * -0.015f, points.LocalPosition().y, points.LocalPosition().z});
}
