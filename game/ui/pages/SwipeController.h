#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"

// Named by where the page comes from: LEFT when the finger has moved to the right.
enum class SwipeDirection { LEFT, RIGHT, NONE };

// Finds out when a finger swipes over the screen. The arrow keys do the same.
class SwipeController : public Component {
public:
    enum class SwipeStatus { NOT_SWIPING, SWIPING, BREAKESWIPE };

    // Once in a fifth of a second at most.
    Event<SwipeDirection> onSwipe;
    // The finger has left the screen, but not come far enough.
    Event<> onNotSwipe;
    Event<Vec2> onWhileSwipe; // pixels from the start

    // For some time already.
    bool IsInSwipe() const;
    bool IsSwiping() const { return currentSwipeStatus == SwipeStatus::SWIPING; }
    // The finger on the screen does something else.
    void BreakeSwipe() { currentSwipeStatus = SwipeStatus::BREAKESWIPE; }
    static SwipeDirection GetSwipeDirection(Vec2 start, Vec2 end);

    void OnUpdate() override;

private:
    void FollowTouch();
    void Begin(Vec2 position);
    void End(Vec2 position);
    SwipeDirection EndWithoutTouch();
    bool HasWaited() const;

    SwipeStatus currentSwipeStatus = SwipeStatus::NOT_SWIPING;
    SwipeDirection currentSwipe = SwipeDirection::NONE;
    Vec2 touchStart{0, 0}, touchEnd{0, 0};
    double lastSwipe = 0, swipeStart = 0;
};
