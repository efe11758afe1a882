#include "engine/ui/input/HitTest.h"
#include "engine/physics/Physics.h"
#include "engine/physics/colliders/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/input/InputReceiver.h"
#include "engine/ui/widgets/Graphic.h"

HitTest::Ray HitTest::RayFor(const Canvas& canvas, Vec2 pixel) {
    Camera* camera = canvas.GetKind() == Canvas::Kind::World ? Camera::Main() : canvas.GetCamera();
    if (!camera || canvas.GetKind() == Canvas::Kind::Overlay) return {Vec3(pixel, 0), Forward};
    auto [from, direction] = camera->RayThrough(pixel);
    return {from, direction};
}

Vec2 HitTest::PlaceOn(const Object& object, const Ray& ray) {
    Mat4 toLocal = glm::inverse(object.transform.Matrix());
    Vec3 from(toLocal * Vec4(ray.from, 1)), direction(toLocal * Vec4(ray.direction, 0));
    return Vec2(from - direction * (from.z / direction.z));
}

Vec2 HitTest::PlaceOn(const Object& object, Vec2 pixel) {
    const Canvas* canvas = object.GetInParents<Canvas>();
    return PlaceOn(object, canvas ? RayFor(canvas->Outermost(), pixel) : Ray{Vec3(pixel, 0), Forward});
}

Object* HitTest::Run() {
    for (const Canvas* canvas : Canvas::All()) {
        if (&canvas->Outermost() != canvas) continue;
        ray = RayFor(*canvas, pixel);
        Visit(*canvas->object, canvas);
    }
    return found ? found : FindThing();
}

Object* HitTest::FindThing() const {
    Object* thing = nullptr;
    int order = 0;
    for (const InputReceiver* receiver : InputReceiver::All()) {
        const Camera* camera = receiver->Get<Camera>();
        if (!camera || !camera->IsEnabled() || camera->target || (thing && camera->order < order)) continue;
        if (!camera->GetView().viewport.Contains(pixel)) continue;
        auto [from, direction] = camera->RayThrough(pixel);
        auto hit = Physics::Cast({from, direction, camera->farPlane, int(camera->layers)});
        if (!hit) continue;
        thing = hit->collider->object;
        order = camera->order;
    }
    return thing;
}

bool HitTest::Hits(const Object& object) const {
    return object.rect->GetRect().Contains(PlaceOn(object, ray));
}

void HitTest::Visit(Object& object, const Canvas* canvas) {
    const ScreenParts& parts = ScreenParts::Of(object);
    if (const Canvas* inner = parts.canvas.Get()) {
        if (!inner->IsEnabled()) return;
        canvas = inner;
    }
    auto* group = IfOn(parts.group);
    if (group && !group->TakesInput()) return;

    auto* graphic = IfOn(parts.graphic);
    if (graphic && graphic->TakesInput() && Hits(object)) {
        auto* receiver = canvas->Get<InputReceiver>();
        std::pair order(-int(canvas->Outermost().GetKind()), canvas->Order());
        // Of equal canvases the later one lies on top, as does the later object in one canvas.
        if (receiver && receiver->IsEnabled() && (!found || order >= foundOrder)) {
            found = &object;
            foundOrder = order;
        }
    }
    if ((IfOn(parts.rectMask) || IfOn(parts.mask)) && !Hits(object)) return;
    for (Object* child : object.Children())
        if (child->rect && child->IsActive()) Visit(*child, canvas);
}
