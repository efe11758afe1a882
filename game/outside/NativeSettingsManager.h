#pragma once
#include <memory>
#include <string>

// The operating system's settings page for the game.
class INativeSettingsProvider {
public:
    virtual ~INativeSettingsProvider() = default;

    virtual void SetSetting(const std::string& key, const std::string& value) = 0;
};

// Writes there what support asks for. This platform has no such page, and so no provider.
class NativeSettingsManager {
public:
    static constexpr auto NATIVE_SETTING_APPVERSION = "setting_version",
                          NATIVE_SETTING_PLAYERID = "setting_last_player_sup_id";

    explicit NativeSettingsManager(std::unique_ptr<INativeSettingsProvider> provider = nullptr);

    void SetAppVersion(const std::string& version) { SetSetting(NATIVE_SETTING_APPVERSION, version); }
    void SetPlayerId(const std::string& playerId) { SetSetting(NATIVE_SETTING_PLAYERID, playerId); }

private:
    void SetSetting(const std::string& key, const std::string& value);

    const std::unique_ptr<INativeSettingsProvider> NativeSettingsProvider;
};
