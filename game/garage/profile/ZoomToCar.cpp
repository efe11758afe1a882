/*
 * Spreads five target points around a car's body by its bounds, so that a camera following the
 * target group frames it. The points join the group when the component is created, and ZoomToACar
 * then moves them, at once or by tweens.
 */
#include "game/garage/profile/ZoomToCar.h"
#include "engine/render/rig/TargetGroup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include <algorithm>

REGISTER_COMPONENT(ZoomToCar);

void ZoomToCar::ZoomToACar(const Car3DModel* model, bool smooth) {
    constexpr size_t Points = 5;
    if (!model || _pointTransforms.size() < Points) return;
    const Renderer& body = model->GetCarBodyRenderer();
    Bounds bounds = body.WorldBounds();
    Vec3 reach = glm::abs(bounds.center - body.GetTransform().Position()) + bounds.Size();
    if (MVscreenresolutionHelper::IsTabletMode()) reach *= 2 - MVscreenresolutionHelper::TabletOffset();
    // Written after the tablet factor, which thus widens the corners and leaves the height alone.
    // Before any local scale, a body 1.5 high puts the top point at 4.5, or at 6.5 with an
    // accessory on the roof.
    reach.y = 3 * bounds.Size().y + (model->HasAccessoryOn("roof_pos") ? 2 : 0);
    if (_useLocalScale) reach *= GetTransform().LocalScale().x;

    const Vec3 directions[Points] = {{1, 0, 1}, {-1, 0, 1}, {1, 0, -1}, {-1, 0, -1}, Up};
    for (size_t i = 0; i < Points; ++i) {
        Object& point = *_pointTransforms[i];
        // A tween from an earlier zoom would go on moving the point away from its new place.
        Tweens::Cancel(point);
        if (smooth)
            Tweens::MoveLocal(point, directions[i] * reach, directions[i] == Up ? _zoomTime / 2 : _zoomTime)
                .With(Ease::QuadOut);
        else
            point.transform.SetLocalPosition(directions[i] * reach);
    }
}

void ZoomToCar::AddPointsToTargetGroup() {
    if (!_targetGroup) return;
    auto& targets = _targetGroup->targets;
    for (auto& point : _pointTransforms)
        if (std::ranges::none_of(targets, [&](auto& target) { return target.object == point; }))
            targets.push_back({.object = point});
}
