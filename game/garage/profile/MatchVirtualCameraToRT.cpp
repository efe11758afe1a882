#include "game/garage/profile/MatchVirtualCameraToRT.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "game/ui/MVscreenresolutionHelper.h"

REGISTER_COMPONENT(MatchVirtualCameraToRT);

void MatchVirtualCameraToRT::OnUpdate() {
    const RectTransform& target = _targetRT->GetRect();
    float height = _parentRT->GetRect().Size().y;
    _virtualCamera->softZoneHeight = target.Size().y / height;
    float shape = MVscreenresolutionHelper::AspectRatioOfsettFromCanvas();
    Rect uv = _rawImage->Uv();
    uv.min.y = -0.5f - target.AnchoredPosition().y / height + offset / (shape < 1 ? 2 - shape : shape);
    _rawImage->SetUv(uv);
    if (_dragToRotateObject) _dragToRotateObject->ScreenOffset = uv.min.y;
}
