#include "game/race/special/MoveWheelsAndBody.h"
#include "engine/scene/Object.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(MoveWheelsAndBody);

void MoveWheelsAndBody::MoveBodyAndWheels(Car3DModel* car) {
    if (!car) return;
    auto pose = [](Object& part, const Object& place) {
        part.transform.SetPosition(place.transform.Position());
        part.transform.SetRotation(place.transform.Rotation());
    };
    for (size_t i = 0; i < car->carWheels.size(); ++i) pose(*car->carWheels[i], *_wheelTransforms.at(i));
    if (_bodyTransform) pose(*car->GetCarBodyRenderer().object, *_bodyTransform);
}
