#pragma once
#include "game/ui/pages/SwipableMenu.h"

class FavoriteCars;

// Leafs through the cars of a profile. Their camera follows the finger a little, and springs back.
class ShowFriendSwiper : public SwipableMenu {
public:
    void OnSwipe(SwipeDirection direction) override;
    void UpdateSwipe() override;

    void OnUpdate() override { UpdateSwipe(); }

private:
    Ref<FavoriteCars> favoriteCars;
    float lerpedPos = 0;

    SCENE_FIELDS(favoriteCars)
};
