#include "game/visuals/decoration/movers/RotateObject.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RotateObject);

void RotateObject::OnUpdate() { GetTransform().Turn(Up, 40 * Clock::FrameTime()); }
