#pragma once
#include "game/core/localization/Language.h"

// What this build is and what it ships with: assets/build.json.
struct GameVersionHelper {
    struct LocalizationLanguage {
        ::Language Language = ::Language::EN;
        std::string DeviceLanguage; // the device's language that selects it

        FIELDS(Language, DeviceLanguage)
    };
    struct LocalizationLanguageVersion {
        ::Language Language = ::Language::EN;
        int Version = 0;

        FIELDS(Language, Version)
    };

#ifdef NDEBUG
    static constexpr bool isDebug = false;
#else
    static constexpr bool isDebug = true;
#endif

    int gameVersionMajor = 0, gameVersionMinor = 0, gameVersionPatch = 0, buildNumber = 0;
    std::string versionString, branch = "master";
    bool showVersionWatermark = true;
    bool isDevelopment = isDebug; // the "dev" backend environment and help for developers
    bool isDebugBuild = isDebug;  // missing texts are marked as such
    // Of the built-in collections; a stored one that is older is replaced.
    int AccessoriesVersion = 0, AchievementsVersion = 0, UnicarsVersion = 0, ToolboxesVersion = 0,
        VehiclePerformanceSettingsVersion = 0, DriverProgressionVersion = 0, AnnouncementsVersion = 0,
        TracksVersion = 0;
    std::vector<LocalizationLanguage> SupportedLanguagesSetup;
    std::vector<LocalizationLanguageVersion> LocalizationVersions;

    static GameVersionHelper& GetVersionHelper();
    // Whether a stored copy serves instead of the built-in one. A development build, whose files change
    // without a new version, prefers its own to one of the same version.
    static bool IsStoredCopyCurrent(int version, int builtInVersion) {
        return version >= builtInVersion + int(GetVersionHelper().isDevelopment);
    }

    // "1.2.3"
    std::string gameVersion() const;
    // "1.2.3 (45)"
    std::string GetVersionString() const;
    std::vector<Language> SupportedLanguages() const;
    // 0 when none is built in.
    int LocalizationVersion(Language language) const;

    FIELDS(gameVersionMajor, gameVersionMinor, gameVersionPatch, buildNumber, versionString, branch,
           showVersionWatermark, isDevelopment, isDebugBuild, AccessoriesVersion, AchievementsVersion,
           UnicarsVersion, ToolboxesVersion, VehiclePerformanceSettingsVersion, DriverProgressionVersion,
           AnnouncementsVersion, TracksVersion, SupportedLanguagesSetup, LocalizationVersions)
};
