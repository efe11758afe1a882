#include "engine/ui/widgets/ScrollView.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/input/HitTest.h"
#include "engine/ui/layout/Layout.h"
#include <cmath>

REGISTER_COMPONENT(ScrollView);

static constexpr float ReturnTime = 0.1f; // about the time that the way back takes
static constexpr float Slowing = 0.135f;  // what is left of the speed after a second
static constexpr float WheelNotch = 140;

void ScrollView::OnEnabled() {
    if (content) lastPosition = content->GetRect().AnchoredPosition();
}

void ScrollView::OnDisabled() {
    isDragged = false;
    StopMovement();
}

Rect ScrollView::AreaOf(const Object& part) const {
    Mat4 toView = glm::inverse(GetTransform().Matrix()) * part.transform.Matrix();
    Rect area = part.rect->GetRect();
    Vec2 a(toView * Vec4(area.min, 0, 1)), b(toView * Vec4(area.Max(), 0, 1));
    return {glm::min(a, b), glm::abs(b - a)};
}

Rect ScrollView::ContentArea() const {
    Rect area = AreaOf(*content);
    // Small content stays at its pivot's end.
    Vec2 missing = glm::max(object->GetRect().Size() - area.size, Vec2(0));
    return {area.min - missing * content->GetRect().Pivot(), area.size + missing};
}

Vec2 ScrollView::WayBack() const {
    Rect view = object->GetRect().GetRect(), area = ContentArea();
    Vec2 way(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? horizontal : vertical)) continue;
        if (area.min[axis] > view.min[axis])
            way[axis] = view.min[axis] - area.min[axis];
        else if (area.Max()[axis] < view.Max()[axis])
            way[axis] = view.Max()[axis] - area.Max()[axis];
    }
    return way;
}

Vec2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    Rect view = object->GetRect().GetRect(), area = ContentArea();
    Vec2 hidden = area.size - view.size, position{0, 1};
    for (int axis = 0; axis < 2; ++axis)
        if (hidden[axis] > 0.01f) position[axis] = (view.min[axis] - area.min[axis]) / hidden[axis];
    return position;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    if (!content) return;
    Rect view = object->GetRect().GetRect(), area = ContentArea();
    Vec2 min = view.min - (area.size - view.size) * position, way = min - area.min;
    MoveContent(content->GetRect().AnchoredPosition() + Vec2(horizontal ? way.x : 0, vertical ? way.y : 0));
}

void ScrollView::GlideTo(const Object& part) {
    constexpr float Spare = 20;
    if (isDragged) return;
    Rect view = object->GetRect().GetRect(), area = AreaOf(part);
    Vec2 below = view.min - area.min + Spare, above = area.Max() - view.Max() + Spare;
    // Of what is higher than the view, the top is seen.
    Vec2 way = glm::clamp(below, Vec2(0), glm::max(-above, Vec2(0))) - glm::max(above, Vec2(0));
    velocity = {0, 0};
    wheelWay = way * Vec2(horizontal, vertical);
}

void ScrollView::GlideToGrown(const Object& part) {
    auto* view = part.GetInParents<ScrollView>();
    if (!view) return;
    Layout::Rebuild(*view->Content());
    view->GlideTo(part);
}

void ScrollView::MoveContent(Vec2 to) { content->GetRect().SetAnchoredPosition(to); }

// Springs to the goal without swinging beyond it.
static float Spring(float from, float to, float& velocity, float seconds) {
    float pace = 2 / ReturnTime, x = pace * seconds;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float way = from - to, push = (velocity + pace * way) * seconds;
    velocity = (velocity - pace * push) * decay;
    return to + (way + push) * decay;
}

void ScrollView::Glide(int axis, Vec2& position, float wayBack, float seconds) {
    if (wayBack != 0) {
        position[axis] = Spring(position[axis], position[axis] + wayBack, velocity[axis], seconds);
        if (std::abs(wayBack) < 0.05f) {
            position[axis] += wayBack;
            velocity[axis] = 0;
        }
    } else {
        velocity[axis] *= std::pow(Slowing, seconds);
        if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
        position[axis] += velocity[axis] * seconds;
    }
}

void ScrollView::FollowWheel(float seconds) {
    if (wheelWay == Vec2(0)) return;
    Vec2 step = glm::length(wheelWay) < 1 ? wheelWay : wheelWay * Clamp01(seconds * 18);
    wheelWay -= step;
    MoveContent(content->GetRect().AnchoredPosition() + step);
    if (Vec2 back = WayBack(); back != Vec2(0)) {
        MoveContent(content->GetRect().AnchoredPosition() + back);
        wheelWay = {0, 0};
    }
}

void ScrollView::FadeEdges() {
    RectMask* mask = ScreenParts::Of(*object).rectMask.Get();
    if (fade <= 0 || !mask) return;
    Rect view = object->GetRect().GetRect(), area = ContentArea();
    Vec4 hidden(view.min - area.min, area.Max() - view.Max());
    mask->SetFade(glm::clamp(glm::round(hidden), 0.0f, fade) *
                  Vec4(horizontal, vertical, horizontal, vertical));
}

void ScrollView::OnLateUpdate() {
    float seconds = Clock::UnscaledFrameTime();
    if (!content || seconds <= 0) return;
    FollowWheel(seconds);
    Vec2 position = content->GetRect().AnchoredPosition();
    if (isDragged) {
        Vec2 now = (position - lastPosition) / seconds;
        velocity = Lerp(velocity, now, seconds * 10);
    } else if (Vec2 way = WayBack(); way != Vec2(0) || velocity != Vec2(0)) {
        Glide(0, position, way.x, seconds);
        Glide(1, position, way.y, seconds);
        MoveContent(position);
    }
    FadeEdges();
    if (position == lastPosition) return;
    lastPosition = position;
    OnScroll.Raise(NormalizedPosition());
}

bool ScrollView::OnDragPossible(const PointerEvent&) {
    constexpr float Slow = 150; // at which one can aim at a row
    bool isRunning = glm::length(velocity) > Slow;
    StopMovement();
    return isRunning;
}

bool ScrollView::OnDragStart(const PointerEvent& event) {
    // Up and down it also follows a thumb that swings, once it has come further than one that slips.
    Vec2 way = event.Way();
    bool isAlong = horizontal ? way.x > way.y : way.y > way.x || way.y > 3 * Pointer::Slip();
    if (!content || !isAlong) return false;
    Vec2 hidden = ContentArea().size - object->GetRect().Size();
    if (hidden[horizontal ? 0 : 1] < 0.01f) return false; // all is in view
    isDragged = true;
    StopMovement(); // it may have begun under the finger
    dragFrom = HitTest::PlaceOn(*object, event.position - event.movement); // slow frames move it far at once
    contentFrom = content->GetRect().AnchoredPosition();
    OnBeginScroll.Raise();
    onMovedByPlayer.Raise(*this);
    return true;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!isDragged || !content) return;
    Vec2 way = HitTest::PlaceOn(*object, event.position) - dragFrom;
    MoveContent(contentFrom + Vec2(horizontal ? way.x : 0, vertical ? way.y : 0));
    // Beyond the end it follows less and less.
    Vec2 back = WayBack(), view = object->GetRect().Size();
    for (int axis = 0; axis < 2; ++axis) {
        float beyond = std::abs(back[axis]);
        float shown = (1 - 1 / (beyond * 0.55f / view[axis] + 1)) * view[axis];
        back[axis] = std::copysign(beyond - shown, back[axis]);
    }
    MoveContent(content->GetRect().AnchoredPosition() + back);
}

void ScrollView::OnDragEnd(const PointerEvent&) { isDragged = false; }

bool ScrollView::OnWheel(Vec2 notches) {
    Vec2 way = -notches * WheelNotch * Vec2(horizontal, vertical);
    if (!content || way == Vec2(0)) return false;
    if (isDragged) return true;
    velocity = {0, 0};
    wheelWay += way;
    onMovedByPlayer.Raise(*this);
    return true;
}
