#include "engine/ui/widgets/Slider.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/HitTest.h"

REGISTER_COMPONENT(Slider);

void Slider::SetValue(float newValue) {
    value = Clamp01(newValue);
    Show();
}

void Slider::Show() {
    if (fill) fill->GetRect().SetAnchors({0, 0}, {value, 1});
    if (handle) handle->GetRect().SetAnchors({value, 0.5f}, {value, 0.5f});
}

bool Slider::OnDragStart(const PointerEvent& event) {
    Vec2 way = event.Way();
    return way.x >= way.y;
}

void Slider::Follow(const PointerEvent& event) {
    if (!interactable) return;
    Rect place = object->GetRect().GetRect();
    float share = Clamp01((HitTest::PlaceOn(*object, event.position).x - place.min.x) / place.size.x);
    if (share == value) return;
    SetValue(share);
    OnChange.Raise(value);
}
