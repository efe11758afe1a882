#include "game/race/special/TurnToMonsterTruck.h"
#include "engine/scene/Object.h"
#include "game/race/special/MonsterTruckRace.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarMaterialSwap.h"

REGISTER_COMPONENT(TurnToMonsterTruck);

void TurnToMonsterTruck::TurnCarToMonsterTruck(Car3DModel* car) {
    if (!car) return;
    auto* swap = Get<CarMaterialSwap>();
    MonsterTruckRace::SetCarToMonsterTruck(car, false, swap ? swap->Materials() : nullptr,
                                           car->GetTransform().LocalScale().x / 0.02f);
}
