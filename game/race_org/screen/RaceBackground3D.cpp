#include "game/race_org/screen/RaceBackground3D.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/settings/MVGraphicsHandler.h"

REGISTER_COMPONENT(RaceBackground3D);

void RaceBackground3D::OnStarted() {
    MVGraphicsHandler::SetShadowDistance(MVGraphicsHandler::ShadowMode::NEAR);
}

void RaceBackground3D::SetRotation(float value) { virtualCamera->screenX = value + 0.5f; }

void RaceBackground3D::SetGroupSize(float size) { virtualCamera->framingSize = size; }

void RaceBackground3D::MoveCameraToSpecialRacePos(bool set) {
    constexpr float MoveTime = 2;
    Object& rig = *virtualCamera->object;
    if (!startYPos) startYPos = rig.transform.LocalPosition().y;
    Tweens::Cancel(*this);
    Tweens::Cancel(rig);
    Tweens::MoveLocalAxis(rig, 1, set ? specialRaceYpos : *startYPos, MoveTime).With(Ease::QuadInOut);
    Tweens::Value(this, virtualCamera->heightOffset, set ? specialRaceYoffset : 0, MoveTime,
                  [this](float offset) { virtualCamera->heightOffset = offset; })
        .With(Ease::QuadOut);
}

void RaceBackground3D::MakeRoomForTowing() {
    for (size_t i = 0; i < carParents.size(); ++i) {
        const Transform& spot = towingSpots.at(i)->transform;
        carParents[i]->transform.SetPosition(spot.Position());
        carParents[i]->transform.SetRotation(spot.Rotation());
    }
}
