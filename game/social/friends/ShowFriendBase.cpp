#include "game/social/friends/ShowFriendBase.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/PlayerRecords.h"
#include "game/data/races/RaceGroup.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/ui/widgets/PlayerNameAndImage.h"

REGISTER_COMPONENT(ShowFriendBase);

void ShowFriendBase::SetFriend(const Ptr<FriendPlayer>& player) {
    thisPlayerID = player->player_id;
    _playerNameAndImage->SetPlayerName(player->PlayerDisplayName());
    _playerNameAndImage->SetPlayerProfilePicture(*player);
    if (_levelTMP) _levelTMP->SetText(std::to_string(player->level));
    if (_onlineImage && _lastOnlineTMP) ShowLastOnline(*player);
    if (player->race_performance) ShowDivision(player->race_performance->score_rank);
}

void ShowFriendBase::ShowLastOnline(const FriendPlayer& player) {
    TimeSpan away = MVManagers::Backend().GetCurrentTime() - MVTimeHandler::ConvertEpoc(player.lastSeen);
    bool isOnline = player.online || away.TotalMinutes() <= 5;
    std::string label = isOnline ? Localized("online") : MVTimeHandler::FormatLastOnline(away);
    bool isRecent = isOnline || away.TotalMinutes() < 15;
    _lastOnlineTMP->SetText(isRecent ? label : FillText(Localized("social_time"), label));
    Color color = isOnline ? _onlineColor : Color(0, 0, 0, 0.2f);
    _lastOnlineTMP->SetColor(color);
    _onlineImage->SetColor(color);
}

void ShowFriendBase::ShowDivision(int rank) {
    const RaceGroup& group = RaceGroup::OfRank(rank);
    if (_playerImageRim) _playerImageRim->SetColor(group.raceGroupColor);
    if (!_divisionLevelTMP) return;
    _divisionForeground->SetColor(group.raceGroupColor);
    _divisionBackground->SetColor(group.raceGroupColorLighter);
    _divisionLevelTMP->SetText(std::to_string(rank + 1));
    _divisionLevelName->SetText(RaceGroup::NameOfRank(rank));
}
