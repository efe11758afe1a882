#include "game/visuals/decoration/helpers/SetDollyPosition.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Object.h"
#include <algorithm>

REGISTER_COMPONENT(SetDollyPosition);

void SetDollyPosition::SetOnce() {
    if (std::exchange(setOnce, true)) return;
    anim = Get<Animator>();
    anim->Trigger("next");
    anim->speed = 0;
}

void SetDollyPosition::PositionValue(Vec2 position) {
    SetOnce();
    anim->Play("GetCarScrollDown", std::clamp(1 - position.y, 0.001f, 0.999f));
}
