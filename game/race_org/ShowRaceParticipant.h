#pragma once
#include "engine/scene/Object.h"
#include "game/race_org/MVRace.h"

class ButtonColor;
class Image;
class MVButton;
class Text;

// A row with an entrant of a race: place, name and time.
class ShowRaceParticipant : public Component {
public:
    // Made-up entrants have made-up names.
    static std::string NameOfEntrant(const MVRace::Participant& participant);

    void SetParticipant(const Ptr<MVRace::Participant>& participant, int rank, bool addOrdinal);
    void SetColor(const ButtonColor& buttonColor);
    void SetRankColor(const ButtonColor& buttonColor);
    void DisableRank();
    void ClearRank();
    // The row's content slides in from the side.
    void MoveInFrom(float delay, float from);

private:
    Ref<MVButton> participantButton;
    Ref<Object> _childRT; // the content
    Ref<Text> playerRank_text, playerName_text, playerTime_text;
    Ref<Image> _rankBGImage;

    SCENE_FIELDS(participantButton, _childRT, playerRank_text, playerName_text, playerTime_text, _rankBGImage)
};
