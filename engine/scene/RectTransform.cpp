#include "engine/scene/RectTransform.h"
#include "engine/scene/Object.h"

static uint64_t changes = 0;

uint64_t RectTransform::Changes() { return changes; }

RectTransform::RectTransform(const RectTransform& other, Object& object)
    : object(object), anchorMin(other.anchorMin), anchorMax(other.anchorMax), pivot(other.pivot),
      anchoredPosition(other.anchoredPosition), sizeDelta(other.sizeDelta) {}

static const RectTransform* ParentOf(const Object& object) {
    return object.Parent() ? object.Parent()->rect.get() : nullptr;
}

Vec2 RectTransform::Size() const {
    auto* parent = ParentOf(object);
    return parent ? parent->Size() * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
}

Vec2 RectTransform::AnchorPoint() const {
    auto* parent = ParentOf(object);
    if (!parent) return {0, 0};
    Vec2 share = anchorMin + (anchorMax - anchorMin) * pivot;
    return parent->Size() * (share - parent->pivot);
}

void RectTransform::Refresh() {
    ++changes;
    Transform& transform = object.transform;
    transform.localPosition = Vec3(AnchorPoint() + anchoredPosition, transform.localPosition.z);
    transform.Invalidate();
    for (Object* child : object.Children())
        if (child->rect) child->rect->Refresh();
}

void RectTransform::LocalPositionWasSet() {
    ++changes;
    anchoredPosition = Vec2(object.transform.localPosition) - AnchorPoint();
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchorMin && max == anchorMax) return;
    anchorMin = min;
    anchorMax = max;
    Refresh();
}

void RectTransform::SetPivot(Vec2 newPivot) {
    if (newPivot == pivot) return;
    pivot = newPivot;
    Refresh();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
    if (position == anchoredPosition) return;
    anchoredPosition = position;
    Refresh();
}

void RectTransform::SetSizeDelta(Vec2 delta) {
    if (delta == sizeDelta) return;
    sizeDelta = delta;
    Refresh();
}

void RectTransform::SetSize(Vec2 size) { SetSizeDelta(sizeDelta + size - Size()); }

float RectTransform::LeftInset() const { return anchoredPosition.x - pivot.x * sizeDelta.x; }
float RectTransform::BottomInset() const { return anchoredPosition.y - pivot.y * sizeDelta.y; }
float RectTransform::RightInset() const { return -anchoredPosition.x - (1 - pivot.x) * sizeDelta.x; }
float RectTransform::TopInset() const { return -anchoredPosition.y - (1 - pivot.y) * sizeDelta.y; }

void RectTransform::SetInsets(float left, float bottom, float right, float top) {
    sizeDelta = {-left - right, -bottom - top};
    anchoredPosition = Vec2(left, bottom) + pivot * sizeDelta;
    Refresh();
}
