#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"
#include "game/ui/pages/SwipeController.h"

class SwipableTopElement;

// Base of screens whose pages lie side by side, under a row of tabs with a highlight. Derived ones turn pages
// in OnSwipe, and call UpdateSwipe each frame if the pages follow the finger.
class SwipableMenu : public Component {
public:
    virtual void OnSwipe(SwipeDirection) {}
    virtual void UpdateSwipe();
    // The tabs' part of a change of pages.
    virtual void ChangeScreenInstant(int index);
    virtual void ChangeScreen(int index);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnResized() override { PlacePages(); }

protected:
    Ref<SwipeController> swipeController;
    Ref<Object> moveScreenObj;        // holds the pages
    float currentScreenX = 0;         // where it goes
    bool screenTweening = false;      // something else moves it
    std::vector<int> screenPositions; // of the pages, in widths of the screen to the left
    std::vector<Ref<SwipableTopElement>> topElements;
    int currentTopElement = 0;
    float swipePos = 0; // a tenth of the finger's way

private:
    void PlacePages();
    void OnWhileSwipe(Vec2 offset) { swipePos = topSwipePos = offset.x / 10; }
    void MoveTopBackground(int index);
    void SetTabColors(int index, bool instant);

    std::vector<Ref<Object>> _screenRects;
    Ref<Object> topBackground, topBackgroundOverlay; // the highlight; it, as far as the finger pulls it
    float topSwipePos = 0;
    float pageWidth = 0; // for which the pages were placed
    bool topTweening = false;

    SCENE_FIELDS(swipeController, moveScreenObj, screenPositions, _screenRects, topElements, topBackground,
                 topBackgroundOverlay)
};
