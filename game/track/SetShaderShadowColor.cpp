#include "game/track/SetShaderShadowColor.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "game/data/colors/ColorExtension.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/car/CarWheelParticles.h"

REGISTER_COMPONENT(SetShaderShadowColor);

static constexpr const char* ShadowColor = "_ShadowColor";
static constexpr const char* ConeColor = "_LightConeColor";
static constexpr const char* HighLightColor = "_HighLightColor";

void SetShaderShadowColor::OnEnabled() {
    before = Properties::Global();
    if (!weatherSystemColor) return;
    const WeatherColors& colors = weatherSystemColor->GetWeatherThemeColor(weather);
    SetCameraBackgroundColor(colors);
    UpdateShaderColor(colors);
}

void SetShaderShadowColor::OnDisabled() {
    for (const char* name : {ShadowColor, ConeColor, HighLightColor})
        Properties::Global().SetColor(name, before.GetColor(name));
}

void SetShaderShadowColor::SetCameraBackgroundColor(const WeatherColors& colors) {
    auto& race = DizivUzerController::instance;
    Object* view = race ? race->dizivUzerCamera->object->Parent() : nullptr;
    if (auto* camera = view ? view->GetInChildren<Camera>() : nullptr)
        camera->backgroundColor = colors.cameraColor;
    if (race) race->dizivUzerCamera->SetHazeColor(colors.cameraColor);
}

void SetShaderShadowColor::UpdateShaderColor(const WeatherColors& colors) {
    float saturation = ColorExtension::GetS(colors.shadowColor) + 0.1f;
    CarWheelParticles::wheelParticleShadowColor = ColorExtension::SetS(colors.shadowColor, saturation);
    Properties& global = Properties::Global();
    global.SetColor(ShadowColor, colors.shadowColor);
    global.SetColor(ConeColor, colors.coneColor);
    global.SetColor(HighLightColor, colors.whiteLightColor);
    if (auto& race = DizivUzerController::instance)
        for (auto* particles : race->carController->object->GetAllInChildren<CarWheelParticles>())
            particles->OnTrackVariantChanged();
}
