#include "game/data/GameSparksMetaSettings.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/player/GSPlayer.h"
#include <cmath>
#include <strings.h>

bool BaseGameSparksSettingsEnabled::isEnabled() const {
    return enabled_from_build && GameVersionHelper::GetVersionHelper().buildNumber >= *enabled_from_build;
}

GameSparksMetaSettingsBackend::Environment GameSparksMetaSettingsBackend::environment() const {
    return GameVersionHelper::GetVersionHelper().isDevelopment ? dev_environment() : prod_environment();
}

GameSparksMetaSettingsBackend::Environment
GameSparksMetaSettingsBackend::Find(const std::string& name) const {
    for (auto& candidate : environments)
        if (candidate && candidate->name == name) return candidate;
    return nullptr;
}

bool ABTest::IsEnabled() const {
    return enabled && (platform.empty() || strcasecmp(platform.c_str(), "android") == 0);
}

int GameSparksMetaSettingsCar::GetMaxCars() const {
    auto player = MVManagers::MyPlayer();
    if (!player) return max_cars_in_garage;
    int earned = player->driver_progression ? player->driver_progression->garage_slots : 0;
    return max_cars_in_garage + player->slots + earned;
}

int GameSparksMetaSettingsMonetization::GetPriceForMinutes(float minutes) const {
    return int(std::ceil(float(greens_pr_minute) * minutes));
}

int GameSparksMetaSettingsMonetization::GetPriceForMinutesEpoc(int64_t time) const {
    return GetPriceForMinutes(
        float((DateTime::FromEpoch(time) - MVManagers::Backend().GetCurrentTime()).TotalMinutes()));
}
