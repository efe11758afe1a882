#include "game/core/localization/LocalizationManager.h"
#include "engine/core/Device.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Broadcast.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/core/Broadcasts.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/CdnHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/BackendSettings.h"
#include "game/data/collections/AnnouncementsFile.h"
#include "game/data/collections/MVAchievementManager.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(LocalizationManager);

static const char* const PrefLanguage = "language";
static const char* const PrefDistanceUnit = "distanceUnit";

static std::string ToLower(std::string_view text) { return Culture::Invariant().ToLower(text); }
static std::string PrefStoredFile(const std::string& code) { return "backend_localization_" + code; }

std::string LocalizationManager::currentLanguageLc() { return ToLower(NameOf(currentLanguage)); }

void LocalizationManager::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
    // A newer version of the game may have left a language that this one lacks.
    if (NameOf(Language(Preferences::GetInt(PrefLanguage, -1))).empty())
        Preferences::SetInt(PrefLanguage,
                            int(MapSystemLanguageToGameLanguage(Device::Language()).value_or(Language::EN)));
    if (!Preferences::Has(PrefDistanceUnit)) Preferences::SetInt(PrefDistanceUnit, int(DistanceUnit::KM));
    currentLanguage = Language(Preferences::GetInt(PrefLanguage));
    currentDistanceUnit = DistanceUnit(Preferences::GetInt(PrefDistanceUnit));
    LoadBackendLocalizationFromDisk();
}

std::optional<Language>
LocalizationManager::MapSystemLanguageToGameLanguage(const std::string& systemLanguage) {
    for (auto& entry : GameVersionHelper::GetVersionHelper().SupportedLanguagesSetup)
        if (entry.DeviceLanguage == systemLanguage) return entry.Language;
    return {};
}

void LocalizationManager::LoadBackendLocalizationFromDisk() {
    std::string code = currentLanguageLc();
    Culture::SetCurrent(Culture::Of(code)); // dates and numbers stand inside its sentences
    BackendLocalization = IOHelpers::ReadJsonObjectByPrefSetting<LanguageFile>(PrefStoredFile(code));
    int builtInVersion = GameVersionHelper::GetVersionHelper().LocalizationVersion(currentLanguage);
    bool isCurrent = BackendLocalization &&
                     GameVersionHelper::IsStoredCopyCurrent(BackendLocalization->Version, builtInVersion);
    isReady = isReady || isCurrent;
    UpdateLocalizationCache();
    if (isCurrent) return;
    LoadHelper::LoadStringFromAssert(
        "localization/" + code + "_localization.json",
        WhileAlive(this, [this, code](const std::string& text) { OnBuiltInFile(code, text); }));
}

void LocalizationManager::OnBuiltInFile(const std::string& code, const std::string& text) {
    auto file = JsonHelper::SafeDeserializeObject<LanguageFile>(text);
    isReady = true;
    const auto& known = BackendLocalization;
    bool isNewer = known && file && ToLower(known->LanguageIso6391) == code && known->Version > file->Version;
    if (isNewer) return; // it was downloaded meanwhile
    // The player may have changed the language meanwhile.
    if (code == currentLanguageLc()) {
        BackendLocalization = file;
        UpdateLocalizationCache();
    }
    std::string name = PrefStoredFile(code);
    if (file)
        IOHelpers::WriteTextFileByPrefSetting(name, IOHelpers::GetEnvironmentSpecificFilename(name + ".json"),
                                              text);
}

void LocalizationManager::UpdateLocalizationCache() {
    if (!BackendLocalization) return;
    if (BackendLocalization->Accessories) {
        localizedAccessoryMap.clear();
        for (auto& entry : *BackendLocalization->Accessories) localizedAccessoryMap.emplace(entry.Key, entry);
    }
    if (BackendLocalization->Unicars) {
        localizedUnicarMap.clear();
        for (auto& entry : *BackendLocalization->Unicars) localizedUnicarMap.emplace(entry.Key, entry);
    }
    Broadcast(&ILocalizationChanged::OnLocalizationChanged, true);
}

void LocalizationManager::CheckBackendLocalizationJsonVersions(
    const Ptr<MetadataCollectionSettingsBackend>& backendSettings) {
    if (!backendSettings) return;
    for (auto& entry : backendSettings->Localization.Languages) {
        if (entry.Iso6391 != currentLanguageLc()) continue;
        if (entry.Filename.empty()) return;
        CdnHelper::CheckAndDownloadVersionableCdnJsonFile<LanguageFile>(
            BackendLocalization ? BackendLocalization->Version : 0, entry.Version, "localization/",
            entry.Filename, PrefStoredFile(entry.Iso6391),
            WhileAlive(this, [this](const Ptr<LanguageFile>& file) {
                if (ToLower(file->LanguageIso6391) != currentLanguageLc()) return;
                BackendLocalization = file;
                UpdateLocalizationCache();
            }));
        return;
    }
}

void LocalizationManager::SetLanguage(Language newLanguage,
                                      const Ptr<MetadataCollectionSettingsBackend>& backendSettings) {
    if (newLanguage == currentLanguage) return;
    currentLanguage = newLanguage;
    Preferences::SetInt(PrefLanguage, int(newLanguage));
    SetLanguage(true);
    CheckBackendLocalizationJsonVersions(backendSettings);
}

void LocalizationManager::SetLanguage(bool sentToGameSparks) {
    LoadBackendLocalizationFromDisk();
    if (sentToGameSparks) Start(WaitToSetLanguage());
}

Routine LocalizationManager::WaitToSetLanguage() {
    co_await Until([] { return MVManagers::instance && MVManagers::Backend().GameSparksReady(); });
    MVManagers::Backend().registration->SetGameSparksLanguage(currentLanguageLc());
}

void LocalizationManager::SetDistanceUnit(DistanceUnit newDistanceUnit) {
    if (newDistanceUnit == currentDistanceUnit) return;
    currentDistanceUnit = newDistanceUnit;
    Preferences::SetInt(PrefDistanceUnit, int(newDistanceUnit));
}

std::string LocalizationManager::GetLozalizedString(const std::string& group, const std::string& key,
                                                    const std::optional<std::string>& defaultValue) {
    std::string groupLc = ToLower(group), keyLc = ToLower(key);
    if (const std::string* text = instance ? instance->FindText(groupLc, keyLc) : nullptr) return *text;
    return defaultValue ? *defaultValue : MissingKey(groupLc, keyLc);
}

const std::string* LocalizationManager::FindText(const std::string& group, const std::string& key) const {
    if (!isReady || !BackendLocalization || !BackendLocalization->Strings) return nullptr;
    if (!group.empty()) {
        auto* texts = BackendLocalization->Strings->Find(group);
        return texts ? texts->Find(key) : nullptr;
    }
    for (auto& [name, texts] : *BackendLocalization->Strings)
        if (auto* text = texts.Find(key)) return text;
    return nullptr;
}

std::string LocalizationManager::MissingKey(const std::string& group, const std::string& key) {
    std::string mark = GameVersionHelper::GetVersionHelper().isDebugBuild ? "STRING NOT FOUND\n" : "";
    return mark + (group.empty() ? "" : group + "\\") + key;
}

std::string LocalizationManager::GetSpeedUnit() {
    return GetLozalizedString("dizivuzer",
                              currentDistanceUnit == DistanceUnit::Miles ? "unit_mph" : "unit_kmh");
}

std::string LocalizationManager::GetDistanceUnit() {
    return GetLozalizedString("settings",
                              currentDistanceUnit == DistanceUnit::Miles ? "miles" : "kilometers");
}

float LocalizationManager::ConvertUnit(float kilometers, bool makePretty) {
    if (currentDistanceUnit != DistanceUnit::Miles) return kilometers;
    float miles = kilometers * 0.621371f;
    if (!makePretty) return miles;
    float step = miles < 10 ? 1 : miles < 100 ? 5 : 10;
    return step * std::nearbyint(miles / step);
}

LanguageFileAccessory LocalizationManager::GetLocalizedAccessory(const std::string& key) const {
    auto found = localizedAccessoryMap.find(key);
    if (found != localizedAccessoryMap.end()) return found->second;
    return {key, MissingKey("", key)};
}

std::optional<LanguageFileUnicar> LocalizationManager::GetLocalizedUnicar(const std::string& key,
                                                                          bool returnMissingDefault) const {
    auto found = localizedUnicarMap.find(key);
    if (found != localizedUnicarMap.end()) return found->second;
    if (!returnMissingDefault) return {};
    return LanguageFileUnicar{key, MissingKey("", key), MissingKey("", key)};
}

const LanguageFileAchievementGoal* LocalizationManager::FindGoal(const Guid& achievementId,
                                                                 const Guid& goalId) const {
    if (!BackendLocalization || !BackendLocalization->Achievements) return nullptr;
    for (auto& achievement : *BackendLocalization->Achievements)
        if (achievement.AchievementId == achievementId)
            for (auto& goal : achievement.Goals)
                if (goal.AchievementGoalId == goalId) return &goal;
    return nullptr;
}

// The achievement's easier goals, the nearest one first.
static std::vector<MetadataCollectionAchievementGoal>
GoalsBelow(const MetadataCollectionAchievement& achievement, const Guid& goalId) {
    using Goal = MetadataCollectionAchievementGoal;
    auto goal = std::ranges::find(achievement.Goals, goalId, &Goal::AchievementGoalId);
    if (goal == achievement.Goals.end()) return {};
    auto below = achievement.Goals;
    std::erase_if(below, [&](const Goal& other) { return other.Value >= goal->Value; });
    std::ranges::sort(below, std::greater(), &Goal::Value);
    return below;
}

LanguageFileAchievementGoal
LocalizationManager::GetLocalizedAchievementGoal(const Guid& achievementId,
                                                 const Guid& achievementGoalId) const {
    LanguageFileAchievementGoal texts;
    texts.AchievementGoalId = achievementGoalId;
    if (auto* own = FindGoal(achievementId, achievementGoalId)) {
        texts = *own;
        if (auto* achievement = MVManagers::instance->mvAchievementManager->GetAchievementById(achievementId))
            for (auto& goal : GoalsBelow(*achievement, achievementGoalId))
                if (auto* lower = FindGoal(achievementId, goal.AchievementGoalId)) {
                    if (texts.Name.empty()) texts.Name = lower->Name;
                    if (texts.Description.empty()) texts.Description = lower->Description;
                }
    }
    if (texts.Name.empty()) texts.Name = MissingKey("", "Name");
    if (texts.Description.empty()) texts.Description = MissingKey("", "Description");
    return texts;
}

const AnnouncementLanguage* LocalizationManager::GetLocalizedAnnouncement(const Announcement& announcement) {
    for (auto& texts : announcement.Languages)
        if (ToLower(texts.Iso6391) == currentLanguageLc()) return &texts;
    return nullptr;
}

void LocalizationManager::GetCredits(std::function<void(const std::string&)> onCreditsReady) {
    LoadHelper::LoadStringFromAssert("localization/en_credits.txt", std::move(onCreditsReady));
}

void LocalizationManager::ForceValidCurrentCulture() {
    try {
        MVTimeHandler::FormatTime(10);
        MVTimeHandler::FormatDateTime(DateTime::UtcNow());
    } catch (const std::exception&) {
        Culture::SetCurrent(Culture::Invariant());
    }
}
