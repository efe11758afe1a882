#include "game/visuals/lights/RealtimeCarLights.h"
#include "engine/scene/Object.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(RealtimeCarLights);

void RealtimeCarLights::SetLights(bool set) {
    for (auto& light : _lights) light->SetActive(set);
    if (_thisCarModel) _thisCarModel->SetShadowCastersEnabled(!set);
}

void RealtimeCarLights::PlaceOnCar(Car3DModel& carModel) {
    _thisCarModel = &carModel;
    Transform& place = GetTransform();
    object->SetParent(carModel.GetCarBodyRenderer().object, false);
    place.SetLocalScale(1);
    place.Reset();
    auto headlights = carModel.GetCarLightsOfType(CarLightType::HEADLIGHT_PRIMARY);
    for (size_t i = 0; i < std::min(headlights.size(), _lights.size()); ++i) {
        Transform& light = _lights[i]->transform;
        BaseAddLightsObj::AllignLightCone(carModel.GetTransform(), light, headlights[i]->GetTransform());
        light.SetPosition(light.Position() +
                          light.Forward() * (_lightsForward * carModel.GetTransform().LocalScale().x));
    }
}
