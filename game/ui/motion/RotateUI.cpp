/*
 * Turns around the Forward axis by frame time, so frame rate does not change the speed.
 */
#include "game/ui/motion/RotateUI.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Transform.h"

REGISTER_COMPONENT(RotateUI);

void RotateUI::OnUpdate() { GetTransform().Turn(Forward, rotateSpeed * Clock::FrameTime()); }
