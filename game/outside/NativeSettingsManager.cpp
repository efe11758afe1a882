#include "game/outside/NativeSettingsManager.h"
#include "game/core/StringExtensions.h"
#include "game/core/settings/GameVersionHelper.h"

NativeSettingsManager::NativeSettingsManager(std::unique_ptr<INativeSettingsProvider> provider)
    : NativeSettingsProvider(std::move(provider)) {
    SetAppVersion(GameVersionHelper::GetVersionHelper().GetVersionString());
}

void NativeSettingsManager::SetSetting(const std::string& key, const std::string& value) {
    if (NativeSettingsProvider)
        NativeSettingsProvider->SetSetting(key, StringExtensions::IsBlank(value) ? "" : value);
}
