#include "engine/ui/Canvas.h"
#include "engine/render/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/CanvasScaler.h"

REGISTER_COMPONENT(Canvas);

static std::vector<Canvas*> canvases; // those that are switched on

void Canvas::OnCreated() { Fit(); }
void Canvas::OnEnabled() {
    canvases.push_back(this);
    Fit();
}
void Canvas::OnDisabled() { std::erase(canvases, this); }

Vec2 Canvas::Size() const { return object->GetRect().Size(); }
float Canvas::Scale() const { return object->transform.LocalScale().x; }

void Canvas::FitAll() {
    for (Canvas* canvas : canvases) canvas->Fit();
}

void Canvas::Fit() {
    bool isInner = object->Parent() && object->Parent()->rect;
    if (kind != Kind::Overlay || isInner) return;
    Vec2 pixels = Screen::Size();
    auto* scaler = Get<CanvasScaler>();
    float scale = scaler ? scaler->ScaleFor(pixels) : 1;
    RectTransform& rect = object->GetRect();
    rect.SetSizeDelta(pixels / scale);
    object->transform.SetLocalScale(scale);
    object->transform.SetPosition(Vec3(pixels * rect.Pivot(), 0));
}
