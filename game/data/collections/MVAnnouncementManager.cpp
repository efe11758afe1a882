#include "game/data/collections/MVAnnouncementManager.h"
#include "engine/scene/Broadcast.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/core/Broadcasts.h"
#include "game/core/MVManagers.h"
#include "game/core/StringExtensions.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/CdnHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/BackendSettings.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

static constexpr const char* PrefKey = "announcement_json_filename";

MVAnnouncementManager::MVAnnouncementManager()
    : current(IOHelpers::ReadJsonObjectByPrefSetting<AnnouncementsFile>(PrefKey)) {
    if (!IsCurrent(GameVersionHelper::GetVersionHelper().AnnouncementsVersion)) LoadIncluded();
}

bool MVAnnouncementManager::IsCurrent(int includedVersion) const {
    return current && GameVersionHelper::IsStoredCopyCurrent(current->Version, includedVersion);
}

void MVAnnouncementManager::LoadIncluded() {
    auto onRead = [this, alive = std::weak_ptr(life)](const std::string& text) {
        if (alive.expired()) return;
        auto included = JsonHelper::SafeDeserializeObject<AnnouncementsFile>(text);
        if (!included || IsCurrent(included->Version)) return;
        current = included;
        IOHelpers::WriteTextFileByPrefSetting(
            PrefKey, IOHelpers::GetEnvironmentSpecificFilename("announcements.dat"), text);
    };
    LoadHelper::LoadStringFromAssert("serverfiles/announcements.json", onRead);
}

void MVAnnouncementManager::CheckBackendAnnouncementJsonVersion(
    const MetadataCollectionSettingsBackend& settings) {
    auto& announced = settings.Announcements;
    if (!announced || StringExtensions::IsBlank(announced->Filename)) return;
    auto onDownloaded = [this, alive = std::weak_ptr(life)](const Ptr<AnnouncementsFile>& file) {
        if (alive.expired()) return;
        current = file;
        Broadcast(&IAnnouncementsChanged::OnAnnouncementsChanged, false);
    };
    CdnHelper::CheckAndDownloadVersionableCdnJsonFile<AnnouncementsFile>(
        current ? current->Version : 0, announced->Version, "announcements/publish/", announced->Filename,
        PrefKey, onDownloaded);
}

std::vector<Announcement> MVAnnouncementManager::GetAnnouncements() const {
    if (!current) return {};
    auto player = MVManagers::MyPlayer();
    bool isNew = !player || !player->latest_seen_announcement_time;
    DateTime now = MVManagers::Backend().GetCurrentTime();
    std::string language = LocalizationManager::currentLanguageLc();

    auto shown = current->Announcements;
    std::erase_if(shown, [&](const Announcement& announcement) {
        bool isInTime =
            announcement.StartTime.value_or(now) <= now && announcement.EndTime.value_or(now) >= now;
        return !isInTime || std::ranges::find(announcement.Languages, language,
                                              &AnnouncementLanguage::Iso6391) == announcement.Languages.end();
    });
    std::ranges::stable_sort(shown, [&](const Announcement& a, const Announcement& b) {
        bool aWelcomes = isNew && a.Type == AnnouncementType::Welcome;
        bool bWelcomes = isNew && b.Type == AnnouncementType::Welcome;
        return aWelcomes != bWelcomes ? aWelcomes : a.ShowTime() > b.ShowTime();
    });
    return shown;
}

int MVAnnouncementManager::GetNumberOfUnseenAnnoucements(std::optional<DateTime> startTime) const {
    return int(std::ranges::count_if(GetAnnouncements(), [&](const Announcement& announcement) {
        return !startTime || announcement.ShowTime() >= *startTime;
    }));
}

void MVAnnouncementManager::MarkAllAnnouncementsAsSeen() {
    MVManagers::Backend().inbox->SetLastSeenAnnouncementTime();
}
