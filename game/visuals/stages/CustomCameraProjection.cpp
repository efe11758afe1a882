#include "game/visuals/stages/CustomCameraProjection.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "game/ui/MVscreenresolutionHelper.h"

REGISTER_COMPONENT(CustomCameraProjection);

float CustomCameraProjection::Shift() const {
    using namespace MVscreenresolutionHelper;
    float share = -yOffset / yTotalSize;
    switch (customProjection) {
    case CustomProjection::NONE:
        return share;
    case CustomProjection::BASED_ON_MVASPECTRATIO:
        return share * AspectRatioOfsettFromCanvas();
    case CustomProjection::BASED_ON_SCREENASPECRATIOWSQUARE:
        if (IsTabletMode()) return share / (RawAspectRatio() * LocalScreenWidth() / CanvasWidth);
        return share * RawAspectRatio();
    default:
        return share * RawAspectRatio();
    }
}

void CustomCameraProjection::OnLateUpdate() {
    if (!cam) cam = Get<Camera>();
    cam->ResetProjection();
    Mat4 projection = cam->Projection();
    projection[2][1] = Shift();
    cam->SetProjection(projection);
}
