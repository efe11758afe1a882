#include "game/shell/lobby/LobbyBackground.h"
#include "engine/core/Log.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/shell/lobby/LobbyOnBoarding.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/pages/SwipeController.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/motion/RandomCarMovement.h"
#include <algorithm>

REGISTER_COMPONENT(LobbyBackground);

static constexpr float xThreshold = 9; // from car to car
static constexpr size_t MostCars = 10;
static constexpr float CarHeight = -0.025f; // tyres sink in a little

static Vec3 LanePlace(int index) { return {-xThreshold * float(index), 0, 0}; }

// The list of cars may come before the first frame.
void LobbyBackground::OnCreated() { startPos = virtualCamera->GetTransform().LocalPosition(); }

void LobbyBackground::OnStarted() {
    swipeController->onSwipe.Add(this, [this](SwipeDirection direction) { OnSwipe(direction); });
    swipeController->onWhileSwipe.Add(this, [this](Vec2 way) { OnDrag(way); });
}

void LobbyBackground::OnDestroyed() {
    if (!swipeController) return;
    swipeController->onSwipe.Remove(this);
    swipeController->onWhileSwipe.Remove(this);
}

// --- The row

std::vector<Ptr<Car>> LobbyBackground::ChooseCars() {
    std::vector<Ptr<Car>> chosen;
    auto& all = MVCarHandler::playerCarlist;
    if (all.empty()) return chosen;
    for (auto& id : MVCarHandler::favoriteCars)
        if (chosen.size() < MostCars) chosen.push_back(MVCarHandler::GetCar(id));
    if (!chosen.empty()) return chosen;
    // Screens that list the cars sort them in place, so another one may be the first by now.
    if (auto last = Car::GetCarFromID(lastShownCarID); last && !last->IsScrapped()) return {last};
    auto first = std::ranges::find_if(all, [](auto& car) { return !car->IsScrapped(); });
    if (first != all.end()) chosen.push_back(*first);
    return chosen;
}

void LobbyBackground::CreateCars() {
    if (isSpawning) return;
    for (auto& shown : currentCars) shown.lane->Destroy();
    currentCars.clear();
    spawnTransform->transform.SetLocalPosition(Vec3(0));
    for (auto& car : ChooseCars())
        currentCars.push_back({.car = car, .lane = &Object::Create("Lane", spawnTransform.Get())});
    isSpawning = !currentCars.empty();
    ShowRow();
    for (size_t i = 0; i < currentCars.size(); ++i) SpawnCar(i);
}

void LobbyBackground::ShowRow() {
    currentFocus = 0;
    for (int i = 0; auto& shown : currentCars) {
        shown.lane->transform.SetLocalPosition(LanePlace(i));
        if (shown.car->carData->gsID() == lastShownCarID) currentFocus = i;
        ++i;
    }
    lookAtObj->transform.SetPosition(LanePlace(currentFocus) + Vec3(0, CarHeight, -1));
    ForceCameraPos();
    moveBackground = !currentCars.empty();
    ShowNameTag(true);
    SetCarLogo(0);
    CreateScrollPoints();
    SetCurrentScrollPoint();
}

void LobbyBackground::ShowOnBoarding() {
    auto& onboarding = *lobbyOnboardingTemplate.LoadNow()->Instantiate().Get<LobbyOnBoarding>();
    onboarding.SetLobbyBackground(*this);
    MVOnboarding::OnboardingState state = MVOnboarding::GetCurrentState();
    if (state == MVOnboarding::OnboardingState::FIRSTRACE) return onboarding.LoadFirstRace(true);
    if (state == MVOnboarding::OnboardingState::SECONDRACE) return onboarding.LoadRaceScreen();
    MVLobby::instance->SetUpperAndLowerButtons(false);
    moveBackground = false;
    onboarding.ShowOnBoarding();
}

void LobbyBackground::SpawnCar(size_t index) {
    const ShownCar& shown = currentCars[index];
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    CarSpawner::SpawnCarModelRaw(cars.Get3DModelRefrence(*shown.car->carData), *shown.lane,
                                 WhileAlive(this,
                                            [=, this](Car3DModel& model) {
                                                Log::Guarded("lobby car", [&] { OnArrived(index, model); });
                                                SetDone(index);
                                            }),
                                 WhileAlive(this, [=, this] { SetDone(index); }));
}

void LobbyBackground::OnArrived(size_t index, Car3DModel& model) {
    ShownCar& shown = currentCars[index];
    model.SetCar(*shown.car);
    Transform& place = model.GetTransform();
    place.SetLocalPosition({0, CarHeight, -model.GetCarBodyRenderer().WorldBounds().Size().z / 2});
    if (MVLocalSettings::disableShadows) model.CreateShadow(true);
    model.AddRotationToWheels(10);
    AddWheelEffects(model, *shown.lane);
    model.object->Add<RandomCarMovement>();
    shown.model = &model;
    if (int(index) == currentFocus) Tweens::Move(*lookAtObj, place.Position(), 0.25f).With(Ease::QuadOut);
}

// They stay on the road when the car jumps.
void LobbyBackground::AddWheelEffects(Car3DModel& model, Object& lane) const {
    for (size_t i = 0; i < 4; ++i) {
        Object& effect = (i < 2 ? frontWheelParticles : backWheelParticles)->Instantiate(&lane);
        effect.transform.SetPosition(model.carWheels.at(i)->transform.Position() * Vec3(1, 0, 1));
    }
}

// Cars that could not be loaded leave the row, and the others close up.
void LobbyBackground::SetDone(size_t index) {
    currentCars[index].isDone = true;
    isSpawning = !std::ranges::all_of(currentCars, &ShownCar::isDone);
    if (isSpawning) return;
    for (auto& shown : currentCars)
        if (!shown.model) shown.lane->Destroy();
    if (std::erase_if(currentCars, [](auto& shown) { return !shown.model; }) > 0) ShowRow();
}

// --- The car in focus

const LobbyBackground::ShownCar* LobbyBackground::Focused() const {
    return size_t(currentFocus) < currentCars.size() ? &currentCars[size_t(currentFocus)] : nullptr;
}

std::string LobbyBackground::CurrentCarID() const { return Focused() ? Focused()->car->carData->gsID() : ""; }

void LobbyBackground::JumpCurrentCar() {
    if (Focused() && Focused()->model) Focused()->model->CarJump(true);
}

void LobbyBackground::ShowNameTag(bool show) { carNameAndTag->object->SetActive(show && Focused()); }

void LobbyBackground::OnSwipe(SwipeDirection direction) {
    if (Cover::IsAny()) return;
    if (MVLobby::instance->quickRace->IsLoading() || isSpawning || tweening || currentCars.size() < 2) return;
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    SetCurrentFocus(currentFocus + (direction == SwipeDirection::RIGHT ? 1 : -1));
}

void LobbyBackground::SetCurrentFocus(int index) {
    int count = int(currentCars.size());
    currentFocus = (index + count) % count;
    tweening = true;
    Tweens::MoveLocal(*virtualCamera->object, CameraPlace(), 1.5f).With(Ease::QuadInOut).OnComplete([this] {
        tweening = false;
    });
    Tweens::Move(*lookAtObj, Focused()->model->GetTransform().Position(), 1)
        .Delay(0.25f)
        .With(Ease::QuadInOut);
    SetCarLogo(0.8f);
    SetCurrentScrollPoint();
}

void LobbyBackground::SetCarLogo(float delay) {
    Object& logo = *carNameAndTag->object;
    Tweens::Cancel(logo);
    if (!Focused()) return;
    Tweens::Scale(logo, 1.05f, 0.075f)
        .Delay(delay)
        .OnStart([this] {
            lastShownCarID = CurrentCarID();
            carNameAndTag->SetToCar(Focused()->car);
            MVLobby::instance->quickRace->SetCarOnCooldown(Car::GetCarFromID(lastShownCarID));
        })
        .OnComplete([&logo] { Tweens::Scale(logo, 1, 0.1f).With(Ease::QuadOut); });
}

void LobbyBackground::CreateScrollPoints() {
    for (auto& point : std::exchange(scrollPoints, {})) point->object->Destroy();
    for (size_t i = 0; i < currentCars.size(); ++i) {
        Object& point = scollPointTemplate->Copy(scrollRT.Get());
        point.SetActive(currentCars.size() > 1);
        scrollPoints.emplace_back(point.Get<Image>());
    }
}

void LobbyBackground::SetCurrentScrollPoint() {
    for (size_t i = 0; i < scrollPoints.size(); ++i) {
        bool isFocus = int(i) == currentFocus;
        scrollPoints[i]->SetColor(isFocus ? colorFull : colorGray);
        Tweens::Scale(*scrollPoints[i]->object, isFocus ? 0.8f : 0.4f, 0.2f);
    }
}

// --- The camera, and what passes it

void LobbyBackground::OnDrag(Vec2 way) {
    if (!Cover::IsAny()) xPlus = way.x / float(Screen::Size().x) * 1.5f;
}

Vec3 LobbyBackground::CameraPlace() const { return startPos + LanePlace(currentFocus); }

void LobbyBackground::ForceCameraPos() {
    Tweens::Cancel(*virtualCamera->object);
    Tweens::Cancel(*lookAtObj);
    tweening = false;
    virtualCamera->GetTransform().SetLocalPosition(CameraPlace());
    if (Focused() && Focused()->model)
        lookAtObj->transform.SetPosition(Focused()->model->GetTransform().Position());
}

void LobbyBackground::OnUpdate() {
    if (MVLobby::instance->IsShowingMissions() || tweening || currentCars.empty()) {
        xPlus = xPlusLerp = 0;
    } else {
        if (Input::Touches().empty()) xPlus = 0;
        xPlusLerp = Lerp(xPlusLerp, xPlus, 5 * Clock::FrameTime());
        virtualCamera->GetTransform().SetLocalPosition(CameraPlace() + Right * xPlusLerp);
    }
    if (moveBackground) Drift();
}

void LobbyBackground::Drift() {
    constexpr float Behind = -50, Way = 60;
    for (auto& thing : backgroundObjs) {
        Transform& place = thing->transform;
        place.SetPosition(place.Position() - Forward * backgroundSpeed * Clock::FrameTime());
        if (place.LocalPosition().z < Behind) place.SetLocalPosition(place.LocalPosition() + Forward * Way);
    }
}
