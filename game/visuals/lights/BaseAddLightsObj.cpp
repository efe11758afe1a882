#include "game/visuals/lights/BaseAddLightsObj.h"
#include "engine/core/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/Track.h"
#include "game/visuals/lights/LightGlow.h"
#include "game/visuals/lights/ManualLensFlare.h"
#include "game/visuals/lights/SequentialLightsController.h"

REGISTER_COMPONENT(BaseAddLightsObj);

using Type = CarLightType;

// Snow, rain and fog leave the lights as they are.
void BaseAddLightsObj::CheckTrackVariant() {
    if (!_shouldCheckTrackVariant) return;
    if (Track::currentTrackVariant == TrackVariant::Normal) RemoveLights(false);
    if (Track::currentTrackVariant == TrackVariant::Night) AddLights();
}

void BaseAddLightsObj::SetShouldCheckTrackVariant(bool set) {
    _shouldCheckTrackVariant = set;
    if (!set) RemoveLights(false);
}

std::vector<Ref<CarLights>> BaseAddLightsObj::GetCarLightsOfType(Type lightType) const {
    auto found = _carLights;
    std::erase_if(found, [&](auto& light) { return !light || light->carLightType != lightType; });
    return found;
}

void BaseAddLightsObj::SetLensFlairCameraTransform(Object& cameraTransform) {
    for (auto& light : _carLights)
        if (light && light->lensFlare) light->lensFlare->SetCameraTransform(&cameraTransform);
}

void BaseAddLightsObj::SetLightType(bool set, Type lightType) {
    for (auto& light : _carLights)
        if (light && light->carLightType == lightType) light->SetLight(set);
}

void BaseAddLightsObj::ShowLights(bool set) {
    for (auto& light : _carLights)
        if (light) light->SetLight(set);
}

void BaseAddLightsObj::AllignLightCone(const Transform& thisTransform, Transform& cone,
                                       const Transform& light) {
    cone.SetPosition(light.Position());
    cone.SetRotation(LookRotation(thisTransform.Forward()));
    cone.SetLocalScale(cone.LocalScale() * 6.0f);
    cone.Turn(Right, 10);
}

static Object& MakeLamp(const MVCarHandler& handler, const CarLights& light) {
    Object& lamp = handler.GetLamp(light.carLightShape).LoadNow()->Instantiate(light.object);
    lamp.transform.SetLocalScale(1);
    lamp.transform.Reset();
    if (auto* renderer = lamp.Get<Renderer>())
        renderer->SetMaterial(handler.GetLampMaterial(light.carLightType));
    return lamp;
}

void BaseAddLightsObj::AddLights(const MVCarHandler* carHandler) {
    if (!lightsOn) return;
    const MVCarHandler& handler = carHandler ? *carHandler : *MVManagers::instance->mvCarhandler;
    for (auto& light : _carLights) {
        if (!light) continue;
        if (light->lensFlare) light->lensFlare->TurnOnFlare();
        if (!light->lightObj) light->lightObj = &MakeLamp(handler, *light);
        if (light->lightConeObj) {
            if (auto* cone = light->lightConeObj->Get<MeshRenderer>())
                cone->SetEnabled(true);
            else
                Log::Failure("MeshRenderer was null!");
        } else if (light->carLightType == Type::HEADLIGHT_PRIMARY) {
            Object& cone = handler.carLightConeTemplate.LoadNow()->Instantiate(&GetParentTransform());
            AllignLightCone(GetTransform(), cone.transform, light->GetTransform());
            light->lightConeObj = &cone;
        }
    }
    if (setUpAsLightGlow) SetUpGlows();
    onLightsTurnOn.Raise();
}

void BaseAddLightsObj::SetUpGlows() {
    auto* controller = Get<SequentialLightsController>();
    if (!controller) return;
    for (auto& light : _carLights) {
        if (!light || light->Get<LightGlow>()) continue;
        auto& glow = light->object->Add<LightGlow>();
        glow.smallestScale = 0.2f;
        controller->lights.emplace_back(&glow);
    }
}

void BaseAddLightsObj::RemoveLights(bool immediate) {
    for (auto& light : _carLights) {
        if (!light) continue;
        if (light->lensFlare) light->lensFlare->TurnOffFlare();
        for (Ref<Object>* part : {&light->lightObj, &light->lightConeObj}) {
            if (*part) immediate ? (*part)->DestroyNow() : (*part)->Destroy();
            *part = nullptr;
        }
    }
    OnLightsTurnOff.Raise();
}
