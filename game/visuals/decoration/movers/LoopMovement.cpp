#include "game/visuals/decoration/movers/LoopMovement.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <glm/gtx/norm.hpp>

REGISTER_COMPONENT(LoopMovement);

void LoopMovement::OnStarted() { _startPosition = GetTransform().LocalPosition(); }

void LoopMovement::OnUpdate() {
    Vec3 next = GetTransform().LocalPosition() + _speed * Clock::FrameTime();
    GetTransform().SetLocalPosition(glm::length2(next) > glm::length2(_loopPosition) ? _startPosition : next);
}
