#include "game/track/props/lights/ScaleLightsRange.h"
#include "engine/render/light/Light.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(ScaleLightsRange);

void ScaleLightsRange::OnUpdate() {
    if (car)
        spotlight->range = distanceMultiplier *
                           glm::distance(car->transform.Position(), spotlight->GetTransform().Position());
}
