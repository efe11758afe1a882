#include "game/data/player/PlayerRecords.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/BackendSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/FacebookHandler.h"

int RacePerformance::CurrentBoostPercentage() const {
    auto& settings = MVManagers::Backend().backendSettingsForGameSparks;
    return settings ? score_rank * settings->Divisions.DivisionBoostPercentage : 0;
}

bool BasePlayer::IsDevicePlayer() const {
    auto player = MVManagers::MyPlayer();
    return player && player->player_id == player_id;
}

std::string BasePlayer::ProfileImageUrl() const {
    const std::string& own = FacebookHandler::PlayerFacebookUrl;
    return IsDevicePlayer() && !own.empty() ? own : profile_image_url;
}

std::string Social::GetSocialString() const {
    DateTime now = MVManagers::Backend().GetCurrentTime();
    if (now - DateTime::FromEpoch(timeStamp) > TimeSpan::FromDays(1)) return "";
    if (socialType == "RACE" && !raceKey.empty() && racePosition.value_or(-1) != -1) {
        auto name = [](const std::string& key, std::optional<std::string> otherwise = {}) {
            return LocalizationManager::GetLozalizedString("Race names", key, otherwise);
        };
        std::string race = name(raceName.empty() ? raceKey : raceName, name(raceKey));
        return FillText(Localized("social_race"), MVTimeHandler::Ordinal(*racePosition + 1),
                        Culture::Current().ToUpper(race));
    }
    if (socialType == "SCAN" && !uni_key.empty()) return FillText(Localized("social_scan"), "");
    return "";
}

OrderedMap<AchievementGroup, int> PlayerAchievementStats::GetAchievementDictionary() const {
    OrderedMap<AchievementGroup, int> groups;
    groups[AchievementGroup::Collecting] = Collecting;
    groups[AchievementGroup::Managing] = Managing;
    groups[AchievementGroup::Social] = Social;
    groups[AchievementGroup::Racing] = Racing;
    return groups;
}

OrderedMap<AchievementGroup, int> PlayerAchievementStats::GetEmptyAchievementDictionary() {
    return PlayerAchievementStats().GetAchievementDictionary();
}
