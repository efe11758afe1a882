#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/BuiltInRecord.h"

GameVersionHelper& GameVersionHelper::GetVersionHelper() {
    static const Ptr<GameVersionHelper> helper = ReadBuiltInRecord<GameVersionHelper>("build.json");
    return *helper;
}

std::string GameVersionHelper::gameVersion() const {
    return std::to_string(gameVersionMajor) + "." + std::to_string(gameVersionMinor) + "." +
           std::to_string(gameVersionPatch);
}

std::string GameVersionHelper::GetVersionString() const {
    return gameVersion() + " (" + std::to_string(buildNumber) + ")";
}

std::vector<Language> GameVersionHelper::SupportedLanguages() const {
    std::vector<Language> languages;
    for (auto& entry : SupportedLanguagesSetup) languages.push_back(entry.Language);
    return languages;
}

int GameVersionHelper::LocalizationVersion(::Language language) const {
    for (auto& entry : LocalizationVersions)
        if (entry.Language == language) return entry.Version;
    return 0;
}
