#include "game/core/settings/MVGraphicsHandler.h"
#include "engine/core/Device.h"
#include "engine/render/screen/Quality.h"

REGISTER_COMPONENT(MVGraphicsHandler);

bool MVGraphicsHandler::IsLowEndDevice() {
    int memory = Device::Info().memoryMegabytes; // MB; below 50 the device does not know
    return memory >= 50 && memory <= 4100;
}

void MVGraphicsHandler::SetShadowDistance(ShadowMode newMode) {
    currentShadowMode = newMode;
    Quality::shadowDistance = newMode == ShadowMode::NEAR ? 100 : 350;
}

void MVGraphicsHandler::SetShadows(bool enabled) {
    Quality::hasShadows = enabled;
    Quality::frameRate = enabled ? 60 : 30;
}

void MVGraphicsHandler::SetLowGraphics() {
    Quality::samples = 0;
    Quality::hasShadows = false;
}

void MVGraphicsHandler::SetGraphicsBasedOnTier() {
    if (setGraphics) return;
    setGraphics = true;
    Quality::samples = IsLowEndDevice() ? 0 : 2;
}
