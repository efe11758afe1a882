#include "game/shell/lobby/LobbyHighlights.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/social/friends/MVSocial.h"
#include "game/social/inbox/MVShowAnnouncements.h"
#include "game/ui/buttons/ButtonCustomColoring.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/widgets/PlayerLevel.h"
#include <algorithm>
#include <utility>

REGISTER_COMPONENT(LobbyHighlights);

static bool IsPastOnboarding() {
    return MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::DONE;
}

void LobbyHighlights::OnStarted() {
    MVTimeHandler::onTick.Add(this, [this] { // no message tells of these
        if (!MVManagers::IsPlayerLoaded()) return;
        SetShopBadge();      // the free toolbox
        SetRacesHighlight(); // the end of the first race
    });
}

void LobbyHighlights::SetButtonHighlights() {
    carList->SetNotification(int(MVCarHandler::newCars.size()));
    if (!MVManagers::IsPlayerLoaded()) return;
    SetWorkshopIcons();
    showMissions->SetMissionButtonHighlight();
    SetRacesHighlight();
    if (auto& record = MVManagers::MyPlayer()->driver_progression) {
        int rewards = record->AmountOfUnclaimedRewards();
        progression->SetNotification(rewards == 1 ? 0 : rewards);
        SetDriverProgressionHighlight(record->ShouldHighlight());
    }
    SetScannerHighlight();
    SetSocialHighlights();
    SetShopBadge();
    SetAchievementHighlight();
    quickRace->SetQuickRaceVisuals();
}

void LobbyHighlights::SetRacesHighlight() {
    auto listed = MVManagers::Backend().races->PlayerRaceList();
    int closed = int(std::ranges::count_if(listed, [](auto& race) { return race->is_closed; }));
    if (std::exchange(closedRaces, closed) == closed) return;
    races->SetNotification(closed);
    MVButton& button = *races->Get<MVButton>();
    auto& coloring = *races->Get<ButtonCustomColoring>();
    if (closed > 0) {
        button.SetHighlight(false);
        coloring.SetCustomButtonColors(*MVManagers::instance->colorHandler->buttonColorHighlight);
    } else {
        button.DisableHighlight();
        coloring.ResetCustomButton();
    }
}

void LobbyHighlights::SetWorkshopIcons() {
    if (!MVManagers::MyPlayer()->driver_progression) return;
    int level = MVManagers::MyPlayer()->driver_progression->workshop_level;
    for (auto& icon : _workshopIcons)
        icon->SetSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, true));
}

void LobbyHighlights::SetDriverProgressionHighlight(bool on) {
    MVButton& button = *progression->Get<MVButton>();
    if (on) {
        button.SetHighlightColor();
    } else {
        button.DisableHighlight();
        button.SetDefaultColor();
        const PlayerDriverProgressionLevel& record = *MVManagers::MyPlayer()->driver_progression;
        int highest = MVManagers::Settings()->driver_progression.max_driver_progression_level;
        on = record.GetRawLevel() >= highest && record.xp >= record.progression.total_xp;
    }
    playerLevel->SetHighlight(on);
}

// The badges of a first visit lead everywhere but to the scanner.
void LobbyHighlights::SetScannerHighlight() {
    using enum MVOnboarding::PostOnboardingTooltips;
    if (IsPastOnboarding() && !MVOnboarding::HasShownPostTooltip(CAMERA))
        scanner->SetHighlight(false);
    else
        scanner->DisableHighlight();
}

void LobbyHighlights::SetSocialHighlights() {
    if (MVManagers::Settings()->general_settings.enable_social)
        social->SetNotification(MVSocial::GetHighlight());
}

void LobbyHighlights::SetShopBadge() {
    bool isFree = MVManagers::Settings()->general_settings.enable_shop && IsPastOnboarding() &&
                  MVManagers::MyPlayer()->ads.NextShopToolbox() < MVManagers::Backend().GetCurrentTime();
    if (std::exchange(hasFreeToolbox, isFree) != isFree) shop->SetNotification(isFree);
}

void LobbyHighlights::SetAchievementHighlight() {
    bool hasThem = MVManagers::Settings()->achievements.isEnabled() && IsPastOnboarding();
    _achievementBttn->object->SetActive(hasThem);
    if (!hasThem) return;
    bool hasRewards = MVManagers::instance->mvAchievementManager->AmountOfUnclaimedAchievements() > 0;
    _achievementBttn->SetButtonIcon(hasRewards ? achievementCollecableSprite : achievementNormalSprite);
    if (hasRewards)
        _achievementBttn->SetHighlight(false);
    else
        _achievementBttn->DisableHighlight();
}

void LobbyHighlights::SetAnnouncementHighlight() {
    auto player = MVManagers::MyPlayer();
    auto seen =
        MVTimeHandler::ConvertNullableEpoch(player ? player->latest_seen_announcement_time : std::nullopt);
    int news = MVManagers::instance->mvAnnouncementManager->GetNumberOfUnseenAnnoucements(seen);
    auto& inbox = MVManagers::instance->mvAnnouncementsAndMessages->currentMessages;
    int messages = int(std::ranges::count_if(inbox, [](const Ptr<Message>& message) {
        return message->is_unseen || (message->generic_reward && !message->collected_at);
    }));
    _messageBttn->object->SetActive(messages > 0);
    _messageBttn->SetNotification(messages > 0);
    bool hasNews = news > 0 && IsPastOnboarding();
    _announcementBttn->object->SetActive(hasNews);
    _announcementBttn->SetNotification(hasNews);
    announcementsObj->SetHighlight(news, messages);
}

void LobbyHighlights::SetExternalAuthenticationHighlight() {
    auto player = MVManagers::MyPlayer();
    auto* facebook = player ? player->GetExternalAuthentication(ExternalAuthentication::FB) : nullptr;
    if (!facebook || facebook->active) return;
    _burgerBttn->SetNotification(1);
    _settingsBttn->SetNotification(1);
}

void LobbyHighlights::ClearMenuNotification() { _burgerBttn->SetNotification(0); }
