/*
 * Moves kinematic bags along the line from startPos to endPos and hands each to the physics near
 * the end. Nothing runs until FindMaterial has supplied the belt's material and StartConveyorBelt
 * was called. bagsOnBelt shrinks as bags are thrown, while bags keeps the full set for ResetAll.
 */
#include "game/track/props/reacting/RaceObjectEffectConveyorTruck.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "game/visuals/cars/Car3DModel.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(RaceObjectEffectConveyorTruck);

static constexpr size_t BeltSlot = 3;
static constexpr float RibsOnBelt = 22;

void RaceObjectEffectConveyorTruck::FindMaterial(Car3DModel* model) {
    conveyorMat = model->GetCarBodyRenderer().OwnMaterials().at(BeltSlot);
}

Vec3 RaceObjectEffectConveyorTruck::Direction() const {
    return endPos->transform.Position() - startPos->transform.Position();
}

void RaceObjectEffectConveyorTruck::ResetAll() {
    _converyorProgression = 0;
    bagsOnBelt = bags;
    for (size_t i = 0; i < bags.size(); ++i) {
        RigidBody& bag = *bags[i];
        bag.SetKinematic(true);
        bag.SetUsesGravity(false);
        bag.SetVelocity(Vec3(0));
        bag.SetAngularVelocity(Vec3(0));
        // Four bags lie at 0, 1/4, 1/2 and 3/4 of the belt, so none starts at its end.
        bag.GetTransform().SetPosition(startPos->transform.Position() +
                                       Direction() * float(i) / float(bags.size()));
        bag.GetTransform().SetRotation(LookRotation(Direction()));
    }
}

void RaceObjectEffectConveyorTruck::OnUpdate() {
    if (!conveyorMat || !_conveyorShouldRun) return;
    _converyorProgression += conveyorSpeed * Clock::FrameTime();
    // Texture and bags advance at the same rate: while a bag covers one belt length, the offset
    // grows by 22.
    conveyorMat->SetTextureOffset("_MainTex", {0, _converyorProgression * RibsOnBelt});
    std::erase_if(bagsOnBelt, [this](auto& bag) { return !Convey(*bag); });
}

bool RaceObjectEffectConveyorTruck::Convey(RigidBody& bag) const {
    Vec3 place = bag.GetTransform().Position() + Direction() * conveyorSpeed * Clock::FrameTime();
    bag.MoveTo(place);
    // A long frame may carry it past the end.
    Vec3 left = endPos->transform.Position() - place;
    // With a distanceToEnd of 3, a bag 2 short of the end is thrown. One carried 4 beyond it is
    // thrown too, as the dot product is then negative.
    if (glm::length(left) >= distanceToEnd && glm::dot(left, Direction()) > 0) return true;
    bag.SetUsesGravity(true);
    bag.SetKinematic(false);
    // Direction is not normalised, so a belt 2 long throws at a speed of 6 with a kickOffForce of
    // 3.
    bag.SetVelocity(Direction() * kickOffForce);
    return false;
}
