#include "game/race_org/ShowRaceParticipant.h"
#include "engine/core/Random.h"
#include "engine/scene/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/race_org/MVOnboarding.h"
#include "game/shell/MVTimeHandler.h"
#include "game/ui/buttons/ButtonColor.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(ShowRaceParticipant);

std::string ShowRaceParticipant::NameOfEntrant(const MVRace::Participant& participant) {
    const FriendPlayer& player = *participant.player;
    return participant.fake ? MVOnboarding::CreateFakeName(StableHash(player.player_id))
                            : player.PlayerDisplayName();
}

void ShowRaceParticipant::SetParticipant(const Ptr<MVRace::Participant>& participant, int rank,
                                         bool addOrdinal) {
    playerRank_text->SetText(addOrdinal ? MVTimeHandler::Ordinal(rank) : std::to_string(rank));
    const Ptr<FriendPlayer>& player = participant->player;
    if (!player) {
        playerName_text->SetText("-");
        playerTime_text->SetText("-");
        return;
    }
    playerName_text->SetHasTags(false);
    playerName_text->SetText(NameOfEntrant(*participant));
    playerTime_text->SetText(participant->disqualified
                                 ? "-- : -- : --"
                                 : MVTimeHandler::FormatTime(double(participant->GetRaceTime())));
    _rankBGImage->object->SetActive(!participant->disqualified);
}

void ShowRaceParticipant::SetColor(const ButtonColor& buttonColor) {
    participantButton->SetColor(buttonColor);
    playerName_text->SetColor(buttonColor.buttonTextColor);
    playerTime_text->SetColor(buttonColor.buttonTextColor);
}

void ShowRaceParticipant::SetRankColor(const ButtonColor& buttonColor) {
    _rankBGImage->SetColor(buttonColor.baseColor);
    playerRank_text->SetColor(buttonColor.buttonTextColor);
}

void ShowRaceParticipant::DisableRank() { _rankBGImage->object->SetActive(false); }

void ShowRaceParticipant::ClearRank() { playerRank_text->SetText(""); }

void ShowRaceParticipant::MoveInFrom(float delay, float from) {
    Tweens::Cancel(*_childRT);
    _childRT->GetRect().SetAnchoredPosition({from, 0});
    Tweens::MoveAnchored(*_childRT, {0, 0}, 0.4f).Delay(delay).With(Ease::QuadInOut);
}
