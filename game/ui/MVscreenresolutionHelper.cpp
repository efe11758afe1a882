#include "game/ui/MVscreenresolutionHelper.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "game/ui/MVMessage.h"

static constexpr float TabletRatio = 1.7f; // tablets are less high

float MVscreenresolutionHelper::LocalScreenWidth() {
    Object* canvas = MVMessage::CanvasRT();
    return canvas ? canvas->GetRect().Size().x : CanvasWidth;
}
float MVscreenresolutionHelper::LocalScreenHeight() {
    Object* canvas = MVMessage::CanvasRT();
    return canvas ? canvas->GetRect().Size().y : CanvasHeight;
}
float MVscreenresolutionHelper::CanvasScale() {
    Object* canvas = MVMessage::CanvasRT();
    return canvas ? canvas->transform.LocalScale().x : 1;
}

float MVscreenresolutionHelper::RawAspectRatio() { return float(Screen::Height()) / float(Screen::Width()); }
bool MVscreenresolutionHelper::IsTabletMode() { return RawAspectRatio() < TabletRatio; }
float MVscreenresolutionHelper::TabletOffset() { return RawAspectRatio() / TabletRatio; }
float MVscreenresolutionHelper::AspectRatioOfsettFromCanvas() {
    return RawAspectRatio() / (CanvasHeight / CanvasWidth);
}

glm::ivec2 MVscreenresolutionHelper::ToPixels(Vec2 units) {
    return units * (float(Screen::Width()) / LocalScreenWidth());
}

glm::ivec2 MVscreenresolutionHelper::StageSize() {
    Vec2 size(Screen::Size());
    if (IsTabletMode())
        size.x *= CanvasWidth / LocalScreenWidth();
    else
        size.y *= CanvasHeight / LocalScreenHeight();
    return size;
}
