/*
 * Sets up the view before the race: a row for the opponent, the cars at two places under
 * carParent, and a group that moves up once the ghost has arrived. A car passes from SpawnCar to
 * DressCar when its model is there, and then to a routine that waits for the level before it adds
 * the special race's attachment and makes room. These routines run on the race controller, not on
 * this component, so hiding the intro does not stop them.
 */
#include "game/race/hud/ShowRaceOpponent.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/track/DizivUzerTrack.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/lights/RealtimeCarLights.h"

REGISTER_COMPONENT(ShowRaceOpponent);

void ShowRaceOpponent::SetCloseupObj(bool set) {
    if (carParent) carParent->SetActive(set);
}

void ShowRaceOpponent::SetOpponent(const Ptr<MVRace::Participant>& opponent) {
    participantObj->SetActive(bool(opponent));
    youOpponentText->SetActive(bool(opponent));
    // The player's car takes place 0 and the opponent's place 1, matching the children of
    // carParent.
    if (auto& car = DizivUzerController::currentCar) SpawnCar(car, 0);
    if (!opponent) return;
    SetParticipants(opponent);
    if (auto& car = opponent->GetCar()) SpawnCar(Car::GetCarFromCardata(car), 1);
}

void ShowRaceOpponent::SetParticipants(const Ptr<MVRace::Participant>& opponent) {
    // At most one row exists, so a second opponent replaces the first one's row.
    if (rowObj) rowObj->Destroy();
    rowObj = &participantTemplate->Instantiate(participantObj.Get());
    auto& row = *rowObj->Get<ShowRaceParticipant>();
    row.SetParticipant(opponent, opponent->tempRank, false);
    row.SetColor(*MVManagers::instance->colorHandler->buttonColorWhite);
}

void ShowRaceOpponent::SpawnCar(const Ptr<Car>& car, int place) {
    auto& cars = trController->CarHandler();
    CarSpawner::SpawnCarModelRaw(cars.Get3DModelRefrence(*car->carData), carParent->Child(place),
                                 WhileAlive(this, [this, car](Car3DModel& model) { DressCar(model, *car); }));
}

void ShowRaceOpponent::DressCar(Car3DModel& model, Car& car) {
    model.SetCar(car);
    model.GetTransform().Reset();
    model.ScaleBy(2);
    model.CreateShadow(false);
    if (Track::currentTrackVariant == TrackVariant::Night) model.AddRealtimeCarLights().SetLights(true);
    // The race runs it: it goes on while the intro is hidden, and ends with the scene.
    trController->Start(WaitToSetSpecialCar(&model));
}

// Each place's first child holds its label; both stand above the higher roof. Wide cars stand further apart,
// and further back.
void ShowRaceOpponent::MakeRoomFor(const Car3DModel& car) {
    // Labels are only ever raised, so the order in which the cars arrive does not matter. With
    // labels at 2.5, a roof at 1.5 lifts both to 3.2, and a later roof at 1.2 would ask for 2.9
    // and changes nothing.
    Transform& place = car.object->Parent()->transform;
    float roof = car.GetCarBodyRenderer().WorldBounds().Max().y - place.Position().y;
    for (int spot : {0, 1}) {
        Transform& label = carParent->Child(spot).Child(0).transform;
        label.SetLocalPosition(Up * std::max(label.LocalPosition().y, roof + 1.7f));
    }
    // A place at x 2 and z 0 goes to x 3.04 and z -3.
    if (car.currentSpecialCarType == Car3DModel::SpecialCarType::Monster)
        place.SetLocalPosition(place.LocalPosition() * 1.52f - Forward * 3.0f);
}

Routine ShowRaceOpponent::WaitToSetSpecialCar(Ref<Car3DModel> carObj) {
    co_await NextFrame{};
    co_await Until{[this] { return trController && trController->currentLevelObj; }};
    co_await NextFrame{};
    auto& special = trController->currentLevelObj->currentExtraRace;
    // The model may have been destroyed during the waits, which is why the routine holds a Ref and
    // tests it here.
    if (!carObj) co_return;
    if (special) special->AttatchToCar3DModel(*carObj, nullptr, 1);
    MakeRoomFor(*carObj);
}

void ShowRaceOpponent::OnGhostReveived() {
    if (tipObj) {
        tipObj->transform.SetLocalScale(0);
        tipObj->SetActive(true);
        Tweens::Scale(*tipObj, 0.6f, 0.4f).With(Ease::Spring);
    }
    // While the intro is hidden the move is not started but noted, so that the owner can ask
    // CouldNotMoveUp and call MoveUpGroup later.
    if (object->IsActiveInScene())
        MoveUpGroup();
    else
        couldNotMoveUp = true;
}

void ShowRaceOpponent::MoveUpGroup() {
    if (groupParent) trController->Start(MoveUpGroupIE());
}

Routine ShowRaceOpponent::MoveUpGroupIE() {
    co_await Seconds(0.1);
    RectTransform& group = groupParent->GetRect();
    Vec2 start = group.AnchoredPosition();
    // Each position is worked out from the start and not from the last frame, so the frame rate
    // does not change the path. Halfway, at 0.2 seconds, the group is already 112.5 of its 150
    // units up.
    for (float time = 0; time < 0.4f; time += Clock::FrameTime()) {
        group.SetAnchoredPosition(start + Vec2(0, 150 * Eased(Ease::QuadOut, time / 0.4f)));
        co_await NextFrame{};
    }
    // The loop ends without a step at exactly 0.4 seconds, so the full height is set here.
    group.SetAnchoredPosition(start + Vec2(0, 150));
}
