#include "game/visuals/decoration/RacePositionMovementManager.h"
#include "engine/core/time/Clock.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RacePositionMovementManager);

void RacePositionMovementManager::OnStarted() {
    roadMaterial = road->Get<MeshRenderer>()->OwnMaterial();
    totalDistance = GetTransform().Position().z - themeObjectRespawnDistance;
    for (auto& thing : themePrefabs) {
        Object& holder = Object::Create("themePrefabParent");
        holder.transform.SetPosition(thing->transform.Position() * Vec3(1, 0, 1));
        thing->SetParent(&holder);
        scalablePrefabs.emplace_back(&holder);
    }
}

void RacePositionMovementManager::OnUpdate() {
    if (!shouldMove) return;
    roadOffset += Clock::FrameTime() * roadSpeed;
    roadMaterial->SetTextureOffset("_MainTex", {0, roadOffset});
    for (auto& holder : scalablePrefabs) MoveOn(holder->transform);
}

void RacePositionMovementManager::MoveOn(Transform& place) const {
    Vec3 position = place.Position() + Forward * themeOffset;
    bool isGone = position.z < -themeObjectRespawnDistance;
    if (isGone) position.z = GetTransform().Position().z;
    place.SetPosition(position);
    place.SetLocalScale(isGone ? 1 : (totalDistance - position.z) / totalDistance);
}
