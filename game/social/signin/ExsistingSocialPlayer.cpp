#include "game/social/signin/ExsistingSocialPlayer.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/race_org/divisions/DivisionObj.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/resources/PlayerRessources.h"
#include "game/ui/widgets/PlayerLevel.h"
#include "game/ui/widgets/PlayerNameAndImage.h"

REGISTER_COMPONENT(ExsistingSocialPlayer);

// Empty for a time that is not set.
static std::string DaysAgo(const char* key, int64_t epoch) {
    if (epoch <= 0) return "";
    constexpr int64_t Day = 24 * 60 * 60 * 1000;
    int days = int(std::max<int64_t>(0, (Clock::UtcEpoch() - epoch) / Day));
    std::string unit = Localized(Culture::Current().IsSingular(days) ? "day_singular" : "day_plural");
    return FillText(Localized("exsisting_player", key), std::to_string(days) + " " + unit);
}

void ExsistingSocialPlayer::SetToPlayer(const Ptr<GSPlayer>& player) {
    _playerNameAndImage->SetPlayerName(player->PlayerDisplayName());
    _playerNameAndImage->SetPlayerProfilePicture(*player);
    _playerRessources->SetToAmount(player->greens, player->tools, player->cars, player->carsTotal);
    _createdTMP->SetText(DaysAgo("exsisting_created_at", player->created));
    _activeTMP->SetText(player->IsDevicePlayer() ? Localized("exsisting_player", "exsisting_last_active_now")
                                                 : DaysAgo("exsisting_last_active", player->lastActiveHour));
    _playerLevel->SetToPlayer(player);
    _playerdivision->SetToRank(player->race_performance ? player->race_performance->score_rank : 0);
}

void ExsistingSocialPlayer::AddActionToButton(std::function<void()> action) {
    _button->OnAnimateUpCompleted.Replace([action = std::move(action)] {
        if (action) action();
    });
}
