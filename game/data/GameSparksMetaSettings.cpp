#include "game/data/GameSparksMetaSettings.h"
#include "game/shell/GameVersionHelper.h"
#include <strings.h>

bool BaseGameSparksSettingsEnabled::isEnabled() const {
    return enabled_from_build && GameVersionHelper::GetVersionHelper().buildNumber >= *enabled_from_build;
}

GameSparksMetaSettingsBackend::Environment GameSparksMetaSettingsBackend::environment() const {
    return GameVersionHelper::GetVersionHelper().isDevelopment ? dev_environment() : prod_environment();
}

GameSparksMetaSettingsBackend::Environment GameSparksMetaSettingsBackend::Find(const std::string& name) const {
    for (auto& candidate : environments)
        if (candidate && candidate->name == name) return candidate;
    return nullptr;
}

bool ABTest::IsEnabled() const {
    return enabled && (platform.empty() || strcasecmp(platform.c_str(), "android") == 0);
}
