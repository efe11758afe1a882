#include "engine/scene/RectTransform.h"
#include "engine/scene/Object.h"

std::vector<Ref<Object>>& RectTransform::MarkedForLayout() {
    static std::vector<Ref<Object>> marked;
    return marked;
}

RectTransform::RectTransform(const RectTransform& other, Object& object)
    : object(object), anchorMin(other.anchorMin), anchorMax(other.anchorMax), pivot(other.pivot),
      anchoredPosition(other.anchoredPosition), sizeDelta(other.sizeDelta), size(other.size) {}

static RectTransform* ParentRect(const Object& object) {
    return object.Parent() ? object.Parent()->rect.get() : nullptr;
}

void RectTransform::MarkForDrawing() {
    RectTransform* top = this;
    while (RectTransform* parent = ParentRect(top->object)) top = parent;
    ++top->changes;
}

void RectTransform::MarkForLayout() {
    MarkForDrawing();
    if (!std::exchange(isMarkedForLayout, true)) MarkedForLayout().emplace_back(&object);
}

Vec2 RectTransform::AnchorPoint() const {
    auto* parent = ParentRect(object);
    if (!parent) return {0, 0};
    Vec2 share = anchorMin + (anchorMax - anchorMin) * pivot;
    return parent->size * (share - parent->pivot);
}

void RectTransform::Refresh() {
    auto* parent = ParentRect(object);
    Vec2 newSize = parent ? parent->size * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
    bool isResized = newSize != size;
    size = newSize;
    Vec3& position = object.transform.localPosition;
    position = Vec3(AnchorPoint() + anchoredPosition, position.z);
    object.transform.Invalidate();
    if (isResized) {
        MarkForLayout();
        for (Object* child : object.Children())
            if (child->rect) child->rect->Refresh();
    } else {
        MarkForDrawing();
    }
}

void RectTransform::LocalPositionWasSet() {
    MarkForDrawing();
    anchoredPosition = Vec2(object.transform.localPosition) - AnchorPoint();
}

void RectTransform::Set(Vec2 min, Vec2 max, Vec2 position, Vec2 delta) {
    if (min == anchorMin && max == anchorMax && position == anchoredPosition && delta == sizeDelta) return;
    anchorMin = min;
    anchorMax = max;
    anchoredPosition = position;
    sizeDelta = delta;
    Refresh();
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) { Set(min, max, anchoredPosition, sizeDelta); }
void RectTransform::SetAnchoredPosition(Vec2 position) { Set(anchorMin, anchorMax, position, sizeDelta); }
void RectTransform::SetSizeDelta(Vec2 delta) { Set(anchorMin, anchorMax, anchoredPosition, delta); }
void RectTransform::SetSize(Vec2 newSize) { SetSizeDelta(sizeDelta + (newSize - size)); }

void RectTransform::SetPivot(Vec2 newPivot) {
    if (newPivot == pivot) return;
    pivot = newPivot;
    Refresh();
    for (Object* child : object.Children()) // their anchors' place counts from the pivot
        if (child->rect) child->rect->Refresh();
}

float RectTransform::LeftInset() const { return anchoredPosition.x - pivot.x * sizeDelta.x; }
float RectTransform::BottomInset() const { return anchoredPosition.y - pivot.y * sizeDelta.y; }
float RectTransform::RightInset() const { return -anchoredPosition.x - (1 - pivot.x) * sizeDelta.x; }
float RectTransform::TopInset() const { return -anchoredPosition.y - (1 - pivot.y) * sizeDelta.y; }

void RectTransform::SetInsets(float left, float bottom, float right, float top) {
    Vec2 delta{-left - right, -bottom - top};
    Set(anchorMin, anchorMax, Vec2(left, bottom) + pivot * delta, delta);
}
