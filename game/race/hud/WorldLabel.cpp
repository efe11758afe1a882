/*
 * Projects the target to pixels in the late update, after ordinary updates have moved things, and
 * drops the depth.
 */
#include "game/race/hud/WorldLabel.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(WorldLabel);

void WorldLabel::OnLateUpdate() {
    GetTransform().SetPosition(Vec3(Vec2(camera->ToPixels(target->transform.Position())), 0));
}
