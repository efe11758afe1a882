#include "game/ui/pages/SwipeController.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/input/Input.h"
#include "game/ui/Cover.h"

REGISTER_COMPONENT(SwipeController);

static constexpr double SwipeWait = 0.2;

static float MinSwipeWidth() { return float(Screen::Width() * 20 / 100); }

bool SwipeController::IsInSwipe() const { return IsSwiping() && Clock::Time() - swipeStart > SwipeWait; }
bool SwipeController::HasWaited() const { return Clock::Time() - lastSwipe > SwipeWait; }

SwipeDirection SwipeController::GetSwipeDirection(Vec2 start, Vec2 end) {
    return end.x > start.x   ? SwipeDirection::LEFT
           : end.x < start.x ? SwipeDirection::RIGHT
                             : SwipeDirection::NONE;
}

void SwipeController::OnUpdate() {
    currentSwipe = SwipeDirection::NONE;
    // It hears all fingers, also those that are meant for what lies over its screen.
    if (Cover::LiesOver(*object)) return;
    if (Input::Touches().empty())
        currentSwipe = EndWithoutTouch();
    else
        FollowTouch();
    if (currentSwipe == SwipeDirection::NONE || !HasWaited()) return;
    lastSwipe = Clock::Time();
    onSwipe.Raise(currentSwipe);
}

SwipeDirection SwipeController::EndWithoutTouch() {
    bool wasSwiping = IsSwiping(); // the finger was lost
    currentSwipeStatus = SwipeStatus::NOT_SWIPING;
    if (wasSwiping && std::abs(touchEnd.x - touchStart.x) <= MinSwipeWidth()) onNotSwipe.Raise();
    return Input::WentDown(Key::Left)    ? SwipeDirection::LEFT
           : Input::WentDown(Key::Right) ? SwipeDirection::RIGHT
                                         : SwipeDirection::NONE;
}

void SwipeController::FollowTouch() {
    const Touch& touch = Input::Touches().front();
    switch (touch.phase) {
    case Touch::Phase::Began:
        return Begin(touch.position);
    case Touch::Phase::Moved:
        if (!IsSwiping()) return Begin(touch.position);
        if (HasWaited()) onWhileSwipe.Raise(touch.position - touchStart);
        return;
    case Touch::Phase::Ended:
        return End(touch.position);
    case Touch::Phase::Stationary:
    case Touch::Phase::Cancelled:
        return;
    }
}

void SwipeController::Begin(Vec2 position) {
    if (currentSwipeStatus != SwipeStatus::NOT_SWIPING) return;
    currentSwipeStatus = SwipeStatus::SWIPING;
    touchStart = position;
    swipeStart = Clock::Time();
}

void SwipeController::End(Vec2 position) {
    touchEnd = position;
    if (!IsSwiping()) return;
    currentSwipeStatus = SwipeStatus::NOT_SWIPING;
    if (std::abs(touchEnd.x - touchStart.x) > MinSwipeWidth())
        currentSwipe = GetSwipeDirection(touchStart, touchEnd);
    else
        onNotSwipe.Raise();
}
