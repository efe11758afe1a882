#pragma once
#include "engine/scene/Object.h"
#include "game/data/races/MVRace.h"

class ButtonColor;
class CanvasGroup;
class CarImage;
class CarNameAndTag;
class CarStats;
class Image;
class MVButton;
class ParticipantReward;
class PlayerNameAndImage;
class Text;

// A row with an entrant of a race: place, picture, name and time. A tap folds out the entrant's car.
class ShowRaceParticipant : public Component {
public:
    // Made-up entrants have made-up names.
    static std::string NameOfEntrant(const MVRace::Participant& participant);

    void SetParticipant(const Ptr<MVRace::Participant>& participant, int rank, bool addOrdinal);
    // The reward spans this row too.
    void SetParticipantReward(ParticipantReward& reward);
    void SetColor(const ButtonColor& buttonColor);
    void SetRankColor(const ButtonColor& buttonColor);
    void DisableRank();
    void ClearRank();
    void SetRank(int rank, bool addOrdinal);
    void ShowTime(bool set);
    void SetPressable(bool set);
    // The lower rows of a final ranking, and the player's own one among them.
    void EnableBackground();
    void IsMe();

    // The row's content slides in from the side, or is out at once.
    void MoveInFrom(float delay, float from);
    void SetOut() { PlaceContent(OutOfView); }
    static constexpr float OutOfView = 700;

    // Opens or closes the bar with the car.
    void ShowCar();
    void ForceHide();
    void Bttn_GoToProfile();

private:
    void PlaceContent(float x);
    void FillCarBar();
    void SetHeight(float height);
    Routine ChangeHeightIE(float height, float alpha);

    Ref<MVButton> participantButton;
    Ref<Object> _childRT; // the content
    Ref<Text> playerRank_text, playerTime_text;
    Ref<PlayerNameAndImage> _playerNameAndImage;
    Ref<Image> _rankBGImage;
    Ref<Object> extendedBar, friendObj, profile_Bttn;
    Ref<CanvasGroup> canvasGroup; // of the bar
    Ref<CarImage> _carImage;
    Ref<CarStats> _carStats;
    Ref<CarNameAndTag> _carNameAndTag;

    Ptr<MVRace::Participant> thisParticipant;
    Ref<ParticipantReward> _participantReward;
    bool showingCar = false;
    float closedHeight = 100;
    RoutineHandle heightRoutine;

    SCENE_FIELDS(participantButton, _childRT, playerRank_text, playerTime_text, _playerNameAndImage,
                 _rankBGImage, extendedBar, friendObj, profile_Bttn, canvasGroup, _carImage, _carStats,
                 _carNameAndTag)
    SCENE_OPERATIONS(ShowCar, Bttn_GoToProfile)
};
