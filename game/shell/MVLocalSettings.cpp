#include "game/shell/MVLocalSettings.h"
#include "engine/files/Preferences.h"

void MVLocalSettings::LoadSettings() {
    soundEffectVolume = Preferences::GetFloat("soundSetting", 1);
    musicVolume = Preferences::GetFloat("musicSetting", 1);
    showSpeedometer = Preferences::GetInt("showspeedometer", 1) == 1;
    disableShadows = Preferences::GetInt("disableShadows", 0) == 1;
}

void MVLocalSettings::SaveSettings() {
    Preferences::SetFloat("soundSetting", soundEffectVolume);
    Preferences::SetFloat("musicSetting", musicVolume);
    Preferences::SetInt("showspeedometer", showSpeedometer);
    Preferences::SetInt("disableShadows", disableShadows);
}
