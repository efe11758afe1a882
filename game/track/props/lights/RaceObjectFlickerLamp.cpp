#include "game/track/props/lights/RaceObjectFlickerLamp.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Random.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/ExtensionMethods.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race/DizivUzerController.h"
#include "game/visuals/lights/LightGlow.h"

REGISTER_COMPONENT(RaceObjectFlickerLamp);

void RaceObjectFlickerLamp::FlickerLight() {
    if (!lightSource || !lightSource->IsEnabled()) return;
    if (Random::Value() < flickerProbability) {
        lightSource->lightMode = LightGlow::SingleLightMode::flicker;
        Tweens::Call(this, Random::Range(turnOffTimeMin, turnOffTimeMax), [this] { KillLight(); });
    } else if (Random::Value() < turnOffProbability) {
        KillLight();
    }
}

void RaceObjectFlickerLamp::KillLight() {
    lightSource->KillLight(WhileAlive(this, [this] {
        const MVCarHandler& looks = DizivUzerController::instance->CarHandler();
        for (auto& renderer : rendersGetNightMaterial)
            ExtensionMethods::SwapOutMaterials(*renderer, {{"props", looks.nightPropsMaterial},
                                                           {"accessories", looks.nightAccessoriesMaterial}});
        lightSource->SetEnabled(false);
    }));
}
