#include "game/visuals/cars/motion/CarRig_Suspension.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CarRig_Suspension);

void CarRig_Suspension::OnStarted() {
    flOrig = fl->transform.Position();
    frOrig = fr->transform.Position();
}

void CarRig_Suspension::OnUpdate() {
    float height = GetTransform().Position().y, ownHeight = GetTransform().LocalPosition().y;
    bool isPressed = height < neutralPos && ownHeight > minBounds;
    bool isLifted = height > neutralPos && ownHeight < maxBounds;
    if (!isPressed && !isLifted) return;
    float angle = flexAmount * height * (isLifted ? 2 : 1);
    fl->transform.SetRotation(AngleAxis(angle, Forward));
    fr->transform.SetRotation(AngleAxis(-angle, Forward));
    fl->transform.SetPosition(flOrig + Up * height);
    fr->transform.SetPosition(frOrig + Up * height);
}
