#pragma once
#include "engine/scene/Component.h"
#include "game/core/CallbackOrders.h"
#include "game/core/localization/Language.h"
#include "game/data/LanguageFile.h"

struct Announcement;
struct AnnouncementLanguage;
struct MetadataCollectionSettingsBackend;

// Knows the player's language and unit of distance, and answers every text of the game.
class LocalizationManager : public Component {
public:
    static constexpr int CallbackOrder = CallbackOrders::LocalizationManager;

    static inline Ref<LocalizationManager> instance;
    static inline Language currentLanguage = Language::EN;
    static inline DistanceUnit currentDistanceUnit = DistanceUnit::KM;
    // "en"
    static std::string currentLanguageLc();

    Ptr<LanguageFile> BackendLocalization;
    bool isReady = false; // the first file was read, or could not be

    // The text of a key, whatever the letter case. Without a group all are searched. When there is none: the
    // default, or a form that names the missing key.
    static std::string GetLozalizedString(const std::string& group, const std::string& key,
                                          const std::optional<std::string>& defaultValue = {});
    static std::string GetLozalizedString(const std::string& key) { return GetLozalizedString("", key); }
    static std::string MissingKey(const std::string& group, const std::string& key);

    LanguageFileAccessory GetLocalizedAccessory(const std::string& key) const;
    std::optional<LanguageFileUnicar> GetLocalizedUnicar(const std::string& key,
                                                         bool returnMissingDefault = false) const;
    // A goal without texts has those of the nearest lower one.
    LanguageFileAchievementGoal GetLocalizedAchievementGoal(const Guid& achievementId,
                                                            const Guid& achievementGoalId) const;
    static const AnnouncementLanguage* GetLocalizedAnnouncement(const Announcement& announcement);
    static void GetCredits(std::function<void(const std::string&)> onCreditsReady);

    // "km/h", "km"
    static std::string GetSpeedUnit();
    static std::string GetDistanceUnit();
    // From kilometres, or kilometres an hour, to the player's unit. makePretty rounds miles.
    static float ConvertUnit(float kilometers, bool makePretty);
    void SetDistanceUnit(DistanceUnit newDistanceUnit);

    void SetLanguage(Language newLanguage, const Ptr<MetadataCollectionSettingsBackend>& backendSettings);
    // Reads the current language's file anew.
    void SetLanguage(bool sentToGameSparks);
    // Fetches a newer file when the backend has one.
    void CheckBackendLocalizationJsonVersions(const Ptr<MetadataCollectionSettingsBackend>& backendSettings);
    void LoadBackendLocalizationFromDisk();
    void UpdateLocalizationCache();

    static std::optional<Language> MapSystemLanguageToGameLanguage(const std::string& systemLanguage);
    static void ForceValidCurrentCulture();

    void OnCreated() override;

private:
    void OnBuiltInFile(const std::string& code, const std::string& text);
    const std::string* FindText(const std::string& group, const std::string& key) const;
    const LanguageFileAchievementGoal* FindGoal(const Guid& achievementId, const Guid& goalId) const;
    Routine WaitToSetLanguage();

    std::unordered_map<std::string, LanguageFileAccessory> localizedAccessoryMap;
    std::unordered_map<std::string, LanguageFileUnicar> localizedUnicarMap;
};

// Short for GetLozalizedString.
inline std::string Localized(const std::string& key) { return LocalizationManager::GetLozalizedString(key); }
inline std::string Localized(const std::string& group, const std::string& key) {
    return LocalizationManager::GetLozalizedString(group, key);
}
