#pragma once
#include "game/ui/pages/SwipableMenu.h"

// The garage's two pages: the player's cars, and the catalogue.
class CarListSwiper : public SwipableMenu {
public:
    void OnSwipe(SwipeDirection direction) override;
    void ChangeScreen(int page) override;
    // The tab of the page that is shown tells what it stands for.
    void Bttn_ChangeScreen(int page);

    void OnUpdate() override { UpdateSwipe(); }

private:
    enum Page { Cars, Catalogue };

    SCENE_FIELDS()
    SCENE_OPERATIONS(Bttn_ChangeScreen)
};
