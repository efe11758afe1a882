#include "game/garage/workshop/WorkshopCamera.h"
#include "engine/render/rig/TargetGroup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text3D.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(WorkshopCamera);

static constexpr float TurnTime = 0.6f;

Object* WorkshopCamera::FindPart(Car3DModel& car) const {
    if (part == "plate") return car.plates.empty() ? nullptr : car.plates.front()->object;
    if (part == "wheel") return car.carWheels.at(1).Get();
    return part.empty() ? nullptr : car.GetAccessoryPlacementTransform(part);
}

void WorkshopCamera::Show(Car3DModel& car) {
    object->SetActive(true);
    Object& turntable = *car.object->Parent();
    Tweens::Cancel(turntable);
    Tweens::Rotate(turntable, Euler({0, yaw, 0}), TurnTime).With(Ease::QuadInOut);

    // The view follows a marker that turns with the car, but does not hop with it.
    if (!marker) marker = &Object::Create("Looked at", &turntable);
    const Renderer& body = car.GetCarBodyRenderer();
    Object* shown = FindPart(car);
    marker->transform.SetPosition(shown ? shown->transform.Position() : body.WorldBounds().center);
    float carRadius = glm::length(body.MeshBounds().Size() * body.GetTransform().Scale()) / 2;
    Get<TargetGroup>()->targets = {{.object = marker, .radius = shown ? radius : carRadius}};
}
