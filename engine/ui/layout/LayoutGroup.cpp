#include "engine/ui/layout/LayoutGroup.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/layout/LayoutElement.h"

REGISTER_COMPONENT(LayoutGroup);

Vec2 ShareOf(Align align) { return {float(int(align) % 3) / 2, float(int(align) / 3) / 2}; }

void LayoutGroup::MarkForLayout() { object->GetRect().MarkForLayout(); }

bool LayoutGroup::Places(const Object& child) const {
    if (!child.rect || !child.IsActive()) return false;
    auto* element = IfOn(ScreenParts::Of(child).element);
    return !element || !element->IsIgnored();
}

float LayoutGroup::SizeOf(const Object& child, int axis) {
    auto* element = IfOn(ScreenParts::Of(child).element);
    auto preferred = element ? element->Preferred(axis) : std::nullopt;
    return preferred ? *preferred : child.rect->Size()[axis];
}

float LayoutGroup::RoomFor(int axis) const { return object->GetRect().Size()[axis] - PaddingOf(axis); }

void LayoutGroup::Put(Object& child, int axis, float start, float size) {
    RectTransform& rect = *child.rect;
    Vec2 min = rect.AnchorMin(), max = rect.AnchorMax();
    Vec2 position = rect.AnchoredPosition(), delta = rect.SizeDelta();
    float pivot = rect.Pivot()[axis];
    min[axis] = max[axis] = float(axis);
    position[axis] = axis == 0 ? start + pivot * size : -start - (1 - pivot) * size;
    delta[axis] = size;
    rect.Set(min, max, position, delta);
}
