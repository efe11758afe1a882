#include "game/shell/lobby/LobbyBackground.h"
#include "engine/core/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/Car.h"
#include "game/data/MVCarHandler.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/shell/MVManagers.h"
#include "game/shell/settings/MVLocalSettings.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/pages/SwipeController.h"
#include "game/visuals/cars/Car3DModel.h"
#include <algorithm>

REGISTER_COMPONENT(LobbyBackground);

static constexpr float xThreshold = 9; // from car to car
static constexpr size_t MostCars = 10;

static Vec3 CarPlace(int index) { return {-xThreshold * float(index), -0.025f, 0}; }

void LobbyBackground::OnStarted() {
    startPos = virtualCamera->GetTransform().LocalPosition();
    swipeController->onSwipe.Add(this, [this](SwipeDirection direction) { OnSwipe(direction); });
    swipeController->onWhileSwipe.Add(this, [this](Vec2 way) { OnDrag(way); });
}

void LobbyBackground::OnDestroyed() {
    if (!swipeController) return;
    swipeController->onSwipe.Remove(this);
    swipeController->onWhileSwipe.Remove(this);
}

void LobbyBackground::RemoveCars() {
    for (auto& shown : currentCars)
        if (shown.model) shown.model->object->Destroy();
    for (auto& point : scrollPoints) point->object->Destroy();
    currentCars.clear();
    scrollPoints.clear();
}

std::vector<Ptr<Car>> LobbyBackground::ChooseCars() {
    std::vector<Ptr<Car>> chosen;
    for (auto& id : MVCarHandler::favoriteCars)
        if (chosen.size() < MostCars) chosen.push_back(MVCarHandler::GetCar(id));
    if (!chosen.empty()) return chosen;
    auto& all = MVCarHandler::playerCarlist;
    auto first = std::ranges::find_if(all, [](auto& car) { return !car->IsScrapped(); });
    if (first != all.end()) chosen.push_back(*first);
    return chosen;
}

void LobbyBackground::CreateCars() {
    if (isSpawning) return;
    RemoveCars();
    spawnTransform->transform.SetLocalPosition(Vec3(0));
    startCarIndex = 0;
    for (auto& car : ChooseCars()) {
        if (car->carData->gsID() == lastShownCarID) startCarIndex = int(currentCars.size());
        currentCars.push_back({car});
    }
    currentFocus = startCarIndex;
    lookAtObj->transform.SetLocalPosition(CarPlace(startCarIndex) + Vec3(0, 0, -1));
    isSpawning = !currentCars.empty();
    for (size_t i = 0; i < currentCars.size(); ++i) SpawnCar(i);
    CreateScrollPoints();
    moveBackground = !currentCars.empty();
    carNameAndTag->object->SetActive(moveBackground);
    SetCarLogo(0);
    SetCurrentScrollPoint();
}

void LobbyBackground::ShowOnBoarding() {
    InstantiateLater(lobbyOnboardingTemplate, *spawnTransform, [](Object&) {});
}

void LobbyBackground::SpawnCar(size_t index) {
    auto& model = MVManagers::instance->mvCarhandler->Get3DModelRefrence(*currentCars[index].car->carData);
    InstantiateLater(
        model, *spawnTransform,
        [index, self = Ref<LobbyBackground>(this)](Object& made) {
            if (self) self->OnArrived(index, made);
        },
        [index, self = Ref<LobbyBackground>(this)] {
            if (self) self->SetDone(index);
        });
}

void LobbyBackground::OnArrived(size_t index, Object& made) {
    Car3DModel& model = *made.Get<Car3DModel>();
    currentCars[index].model = &model;
    model.SetCar(*currentCars[index].car);
    float depth = model.GetCarBodyRenderer().WorldBounds().Size().z;
    made.transform.SetLocalRotation(NoRotation);
    made.transform.SetLocalPosition(CarPlace(int(index)) - Vec3(0, 0, depth / 2));
    if (MVLocalSettings::disableShadows) model.CreateShadow(true);
    MVManagers::instance->mvCarhandler->AddSmokeWheelsRandomMovement(model);
    if (int(index) == startCarIndex)
        Tweens::MoveLocal(*lookAtObj, made.transform.LocalPosition(), 0.25f).With(Ease::QuadOut);
    SetDone(index);
}

// One that could not be loaded blocks nothing.
void LobbyBackground::SetDone(size_t index) {
    currentCars[index].isDone = true;
    isSpawning = !std::ranges::all_of(currentCars, &ShownCar::isDone);
}

void LobbyBackground::CreateScrollPoints() {
    for (size_t i = 0; i < currentCars.size(); ++i) {
        Object& point = scollPointTemplate->Copy(scrollRT.Get());
        point.SetActive(currentCars.size() > 1);
        scrollPoints.emplace_back(point.Get<Image>());
    }
}

void LobbyBackground::OnSwipe(SwipeDirection direction) {
    if (MVMessage::IsShowingSomething() || isSpawning || tweening || currentCars.size() < 2) return;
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
    auto& model = currentCars[size_t(currentFocus)].model;
    Tweens::MoveLocal(*lookAtObj, model ? model->GetTransform().LocalPosition() : CarPlace(currentFocus), 1)
        .Delay(0.25f)
        .With(Ease::QuadInOut);
    SetCarLogo(0.8f);
    SetCurrentScrollPoint();
}

void LobbyBackground::SetCarLogo(float delay) {
    if (size_t(currentFocus) >= currentCars.size()) return;
    Object& logo = *carNameAndTag->object;
    Tweens::Cancel(logo);
    Tweens::Scale(logo, 1.05f, 0.075f)
        .Delay(delay)
        .OnStart([this] {
            auto& car = currentCars.at(size_t(currentFocus)).car;
            lastShownCarID = car->carData->gsID();
            carNameAndTag->SetToCar(car);
        })
        .OnComplete([this] { Tweens::Scale(*carNameAndTag->object, 1, 0.1f).With(Ease::QuadOut); });
}

void LobbyBackground::SetCurrentScrollPoint() {
    for (size_t i = 0; i < scrollPoints.size(); ++i) {
        bool isFocus = int(i) == currentFocus;
        scrollPoints[i]->SetColor(isFocus ? colorFull : colorGray);
        Tweens::Scale(*scrollPoints[i]->object, isFocus ? 0.8f : 0.4f, 0.2f);
    }
}

void LobbyBackground::OnDrag(Vec2 way) {
    if (!MVMessage::IsShowingSomething()) xPlus = way.x / float(Screen::Size().x) * 1.5f;
}

Vec3 LobbyBackground::CameraPlace() const { return startPos - Vec3(xThreshold * float(currentFocus), 0, 0); }

void LobbyBackground::OnUpdate() {
    if (tweening || currentCars.empty()) {
        xPlus = xPlusLerp = 0;
    } else {
        if (Input::Touches().empty()) xPlus = 0;
        xPlusLerp = Lerp(xPlusLerp, xPlus, std::min(1.0f, 5 * Clock::FrameTime()));
        virtualCamera->GetTransform().SetLocalPosition(CameraPlace() + Vec3(xPlusLerp, 0, 0));
    }
    if (moveBackground) Drift();
}

void LobbyBackground::Drift() {
    constexpr float Behind = -50, Way = 60;
    for (auto& thing : backgroundObjs) {
        Transform& place = thing->transform;
        place.SetPosition(place.Position() - Vec3(0, 0, backgroundSpeed * Clock::FrameTime()));
        if (place.LocalPosition().z < Behind) place.SetLocalPosition(place.LocalPosition() + Vec3(0, 0, Way));
    }
}

void LobbyBackground::ForceCameraPos() {
    if (currentCars.empty()) return;
    tweening = false;
    virtualCamera->GetTransform().SetLocalPosition(CameraPlace());
    auto& model = currentCars.at(size_t(currentFocus)).model;
    if (model) lookAtObj->transform.SetLocalPosition(model->GetTransform().LocalPosition());
}

std::string LobbyBackground::CurrentCarID() const {
    size_t focus = size_t(currentFocus);
    return focus < currentCars.size() ? currentCars[focus].car->carData->gsID() : "";
}

void LobbyBackground::JumpCurrentCar() {
    size_t focus = size_t(currentFocus);
    if (focus < currentCars.size() && currentCars[focus].model) currentCars[focus].model->CarJump(true);
}
