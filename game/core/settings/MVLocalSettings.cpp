#include "game/core/settings/MVLocalSettings.h"
#include "engine/core/Device.h"
#include "engine/core/Log.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Preferences.h"
#include "game/core/settings/MVGraphicsHandler.h"

void MVLocalSettings::LoadSettings() {
    soundEffectVolume = Preferences::GetFloat("soundSetting", 1);
    musicVolume = Preferences::GetFloat("musicSetting", 1);
    showSpeedometer = Preferences::GetInt("showspeedometer", 1) == 1;
    disableShadows = Preferences::GetInt("disableShadows", 0) == 1;
    MVGraphicsHandler::SetShadows(!disableShadows);
    Log::Plain("Loaded settings. Sound: " + Culture::Invariant().Format(soundEffectVolume) +
               " speedometer: " + (showSpeedometer ? "True" : "False"));
}

void MVLocalSettings::SaveSettings() {
    Preferences::SetFloat("soundSetting", soundEffectVolume);
    Preferences::SetFloat("musicSetting", musicVolume);
    Preferences::SetInt("showspeedometer", showSpeedometer);
    Preferences::SetInt("disableShadows", disableShadows);
}

static std::string PermissionKey() { return "notifications_permitted_" + Device::UniqueId(); }

std::optional<bool> MVLocalSettings::GetIngamePermissionForNotifications() {
    int answer = Preferences::GetInt(PermissionKey(), -1);
    return answer == -1 ? std::nullopt : std::optional(answer == 1);
}

void MVLocalSettings::SetIngamePermissionForNotifications(bool gotIngamePermissions) {
    Preferences::SetInt(PermissionKey(), gotIngamePermissions);
}
