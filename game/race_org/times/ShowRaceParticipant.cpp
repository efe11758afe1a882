#include "game/race_org/times/ShowRaceParticipant.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarStats.h"
#include "game/race_org/times/ParticipantReward.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/widgets/PlayerNameAndImage.h"

REGISTER_COMPONENT(ShowRaceParticipant);

static constexpr float OpenHeight = 240, FoldTime = 0.1f;

std::string ShowRaceParticipant::NameOfEntrant(const MVRace::Participant& participant) {
    if (!participant.player) return "-";
    return participant.fake ? MVOnboarding::CreateFakeName(StableHash(participant.player->player_id))
                            : participant.player->PlayerDisplayName();
}

static bool HasProfile(const MVRace::Participant& participant) {
    return participant.player && !participant.fake && participant.GetPlayerID() != "ghostPlayer" &&
           MVManagers::Settings()->general_settings.enable_social &&
           MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::DONE;
}

void ShowRaceParticipant::SetParticipant(const Ptr<MVRace::Participant>& participant, int rank,
                                         bool addOrdinal) {
    thisParticipant = participant;
    if (showingCar) ForceHide();
    _participantReward = nullptr;
    _carImage->object->SetActive(false); // until the bar is first opened
    friendObj->SetActive(participant->is_fb_friend);
    profile_Bttn->SetActive(HasProfile(*participant));
    SetRank(rank, addOrdinal);
    _rankBGImage->object->SetActive(!participant->disqualified);
    _playerNameAndImage->SetPlayerName(NameOfEntrant(*participant));
    if (!participant->player) return playerTime_text->SetText("-");
    _playerNameAndImage->SetPlayerProfilePicture(*participant->player);
    playerTime_text->SetText(participant->disqualified
                                 ? "-- : -- : --"
                                 : MVTimeHandler::FormatTime(double(participant->GetRaceTime())));
}

void ShowRaceParticipant::SetParticipantReward(ParticipantReward& reward) {
    _participantReward = &reward;
    reward.AddToFollowTransforms(*object);
}

void ShowRaceParticipant::SetColor(const ButtonColor& buttonColor) {
    participantButton->SetColor(buttonColor);
    _playerNameAndImage->SetTextColor(buttonColor.buttonTextColor);
    playerTime_text->SetColor(buttonColor.buttonTextColor);
}

void ShowRaceParticipant::SetRankColor(const ButtonColor& buttonColor) {
    _rankBGImage->SetColor(buttonColor.baseColor);
    playerRank_text->SetColor(buttonColor.buttonTextColor);
}

void ShowRaceParticipant::DisableRank() { _rankBGImage->object->SetActive(false); }

void ShowRaceParticipant::ClearRank() { playerRank_text->SetText(""); }

void ShowRaceParticipant::SetRank(int rank, bool addOrdinal) {
    playerRank_text->SetText(addOrdinal ? MVTimeHandler::Ordinal(rank) : std::to_string(rank));
}

void ShowRaceParticipant::ShowTime(bool set) { playerTime_text->object->SetActive(set); }

void ShowRaceParticipant::SetPressable(bool set) { _childRT->Get<CanvasGroup>()->SetTakesInput(set); }

void ShowRaceParticipant::EnableBackground() {
    _rankBGImage->object->SetActive(true);
    if (thisParticipant->disqualified) playerRank_text->SetColor(Color(1, 1, 1));
    SetHeight(closedHeight = 85);
}

void ShowRaceParticipant::IsMe() {
    const ButtonColor& blue = *MVManagers::instance->colorHandler->buttonColorBlue;
    SetColor(blue);
    SetRankColor(blue);
    GetTransform().SetLocalScale(1.1f);
    SetHeight(closedHeight = 95);
}

void ShowRaceParticipant::Bttn_GoToProfile() { MVMessage::instance->ShowAPlayer(thisParticipant->player); }

void ShowRaceParticipant::PlaceContent(float x) {
    Tweens::Cancel(*_childRT);
    _childRT->GetRect().SetAnchoredPosition({x, 0});
    _childRT->SetActive(x != OutOfView); // a tablet is wide enough to show it there
}

void ShowRaceParticipant::MoveInFrom(float delay, float from) {
    PlaceContent(from);
    _childRT->Get<CanvasGroup>()->SetAlpha(0);
    Tweens::MoveAnchored(*_childRT, {0, 0}, 0.4f).Delay(delay).With(Ease::QuadInOut).OnStart([this] {
        _childRT->SetActive(true);
        _childRT->Get<CanvasGroup>()->FadeTo(1, 0.2f); // a wide window shows where it comes from
    });
}

// --- The car

void ShowRaceParticipant::ShowCar() {
    if (!object->IsActiveInScene()) return; // the race has started meanwhile
    if (!showingCar && !_carImage->object->IsActive()) FillCarBar();
    if (!_carImage->object->IsActive()) return; // nobody knows the car
    showingCar = !showingCar;
    MVSoundManager::Play(showingCar ? &MVSoundManager::ss_FoldOut : &MVSoundManager::ss_FoldIn);
    Tweens::Cancel(*extendedBar);
    extendedBar->SetActive(true);
    Tweens::Scale(*extendedBar, {1, float(showingCar), 1}, FoldTime).With(Ease::QuadInOut).OnComplete([this] {
        extendedBar->SetActive(showingCar);
    });
    Stop(heightRoutine);
    heightRoutine = Start(ChangeHeightIE(showingCar ? OpenHeight : closedHeight, float(showingCar)));
}

void ShowRaceParticipant::FillCarBar() {
    const Ptr<CarData>& record = thisParticipant->GetCar();
    Ptr<Car> car = record && !record->gsID().empty() ? Car::GetCarFromCardata(record)
                                                     : Car::GetCarFromID(thisParticipant->car_id);
    if (!car) return;
    _carImage->object->SetActive(true);
    _carImage->SetToCar(car);
    _carStats->SetToCar(car, true);
    _carNameAndTag->SetToCar(car);
}

Routine ShowRaceParticipant::ChangeHeightIE(float height, float alpha) {
    float startHeight = object->GetRect().Size().y, startAlpha = canvasGroup->Alpha();
    for (float time = 0; time < FoldTime; time += Clock::FrameTime()) {
        canvasGroup->SetAlpha(Lerp(startAlpha, alpha, time / FoldTime));
        SetHeight(Lerp(startHeight, height, Eased(Ease::QuadIn, time / FoldTime)));
        co_await NextFrame{};
    }
    canvasGroup->SetAlpha(alpha);
    SetHeight(height);
    if (showingCar) ScrollView::GlideToGrown(*object);
}

void ShowRaceParticipant::ForceHide() {
    showingCar = false;
    Stop(heightRoutine);
    Tweens::Cancel(*extendedBar);
    extendedBar->SetActive(false);
    extendedBar->transform.SetLocalScale({1, 0, 1});
    canvasGroup->SetAlpha(1);
    SetHeight(closedHeight);
}

void ShowRaceParticipant::SetHeight(float height) {
    object->GetRect().SetHeight(height);
    if (_participantReward) _participantReward->UpdateSize();
}
