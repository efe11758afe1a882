#pragma once
#include <optional>

// Options that belong to the device, not to the player.
namespace MVLocalSettings {

inline float soundEffectVolume = 1, musicVolume = 1;
inline bool showSpeedometer = true, disableShadows = false;

void LoadSettings();
void SaveSettings();

// None while the player was not asked.
std::optional<bool> GetIngamePermissionForNotifications();
void SetIngamePermissionForNotifications(bool gotIngamePermissions);

}
