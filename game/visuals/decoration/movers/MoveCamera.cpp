#include "game/visuals/decoration/movers/MoveCamera.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"

REGISTER_COMPONENT(MoveCamera);

void MoveCamera::OnUpdate() {
    constexpr float Way = 20;
    int steps = int(Input::WentDown(Key::Right)) - int(Input::WentDown(Key::Left));
    if (steps != 0) GetTransform().SetPosition(GetTransform().Position() + Right * Way * float(steps));
}
