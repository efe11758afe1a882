#include "game/shell/lobby/LobbyOnBoarding.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/Camera.h"
#include "engine/render/rig/Director.h"
#include "engine/render/rig/DollyCart.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/races/MVOnboarding.h"
#include "game/garage/widgets/CarStats.h"
#include "game/race/DizivUzerController.h"
#include "game/shell/lobby/Intro.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/pages/SwipeController.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(LobbyOnBoarding);

using State = MVOnboarding::OnboardingState;

// The parts of a group pop in or out, and the group goes with the last one.
static void Pop(Object& group, bool in) {
    if (in) group.SetActive(true);
    for (Object* part : group.Children()) {
        Tweens::Cancel(*part);
        Tween& tween = Tweens::Scale(*part, in, 0.2f).With(Ease::Spring);
        if (!in && part == group.Children().back())
            tween.OnComplete([shown = Ref(&group)] { shown->SetActive(false); });
    }
}

void LobbyOnBoarding::SetLobbyBackground(LobbyBackground& background) {
    lobbyBackground = &background;
    background.swipeController->onSwipe.Add(this, [this](SwipeDirection direction) { OnSwipe(direction); });
}

void LobbyOnBoarding::OnDisabled() {
    if (startedup) TooltipsHandler::HideTooltips();
    if (isChosen && MVSceneloader::instance) MVSceneloader::instance->SetGenericLoading(false);
    if (lobbyBackground && lobbyBackground->swipeController)
        lobbyBackground->swipeController->onSwipe.Remove(this);
}

void LobbyOnBoarding::ShowOnBoarding() {
    onboardingRectTransform->SetParent(MVLobby::instance->onboardingPos.Get(), false);
    MVLobby::instance->SetUsableButtons(MVLobby::Usable::None);
    lobbyBackground->normalGroundObj->SetActive(false);
    lobbyBackground->backgroundGraphics->SetActive(false);
    onBoardingObj->SetActive(true);
    // The game may have ended right after the choice.
    MVManagers::Backend().cars->GetCarListForSure(WhileAlive(this, [this] {
        if (!MVOnboarding::GetOnboardingCar()) return AskForCars();
        MVOnboarding::AdvanceTheOnboarding(State::CHOOSEACAR);
        LoadFirstRace(true);
    }));
}

void LobbyOnBoarding::ShowOnlyScanner() { MVLobby::instance->SetUsableButtons(MVLobby::Usable::OnlyCamera); }
void LobbyOnBoarding::AllowAll() { MVLobby::instance->SetUsableButtons(MVLobby::Usable::All); }

void LobbyOnBoarding::AskForCars() {
    MVManagers::Backend().onboarding->GetOnboardingCars(
        WhileAlive(this, [this](const std::vector<Ptr<Car>>& cars) {
            if (cars.empty())
                Tweens::Call(this, 2, [this] { AskForCars(); }).Unscaled();
            else
                SpawnCars(cars);
        }));
}

void LobbyOnBoarding::SpawnCars(const std::vector<Ptr<Car>>& cars) {
    onboardingCars = cars;
    onboardingCars.resize(std::min(cars.size(), onBoardingCarPos.size()));
    auto& handler = *MVManagers::instance->mvCarhandler;
    for (size_t i = 0; i < onboardingCars.size(); ++i)
        CarSpawner::SpawnCarModelRaw(handler.Get3DModelRefrence(*onboardingCars[i]->carData),
                                     *onBoardingCarPos[i],
                                     WhileAlive(this, [this, car = onboardingCars[i]](Car3DModel& model) {
                                         OnCarArrived(model, *car);
                                     }));
    introObj = introTemplate.LoadNow()->Instantiate(object).Get<Intro>();
    introObj->onboardingLobby = this;
    gravelSound->Play();
    MVSceneloader::instance->MoveGraphics();
}

void LobbyOnBoarding::OnCarArrived(Car3DModel& model, const Car& car) {
    model.SetCar(car);
    model.GetTransform().SetLocalPosition(Vec3(0));
    model.AddRotationToWheels(10);
    model.AddSuspensionPhysics();
    model.SetPlate(isIntroDone ? "" : Localized("scan_me"));
    model.SetPlateFontSize(70);
    carmodels.emplace_back(&model);
}

void LobbyOnBoarding::OnIntroDone() {
    isIntroDone = true;
    for (auto& model : carmodels) model->SetPlate("");
}

void LobbyOnBoarding::OnUpdate() {
    if (!isIntroDone) return;
    if (!startedup && !Input::Touches().empty()) StartUp();
    PlaceCarButtons();
}

void LobbyOnBoarding::StartUp() {
    startedup = true;
    introObj->ZoomIn();
    MVSoundManager::SetVolume(*ambienceSound, 0.4f);
    ambienceSound->Play();
    ShowCar(Overview);
    TooltipsHandler::ShowTooltip(Localized("onboarding_selectcar"), *selectCar_pos)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetDelay(1)
        .Start();
}

void LobbyOnBoarding::PlaceCarButtons() {
    using namespace MVscreenresolutionHelper;
    const Camera& camera = *Camera::Main();
    float scale = LocalScreenHeight() / CanvasHeight; // as the cars grow with the screen's height
    for (size_t i = 0; i < onboardingCarButtons.size(); ++i) {
        Vec3 place = camera.ToPixels(onBoardingCarPos.at(i)->transform.Position());
        onboardingCarButtons[i]->transform.SetPosition({place.x, place.y, 0});
        onboardingCarButtons[i]->transform.SetLocalScale(scale);
        onboardingCarButtons[i]->SetActive(i < onboardingCars.size());
    }
}

void LobbyOnBoarding::ShowCar(int carIndex) { MoveToCar(carIndex, 0); }

void LobbyOnBoarding::MoveToCar(int carIndex, int step) {
    Director::Main()->blendStyle = BlendStyle::EaseInOut;
    if (carIndex != Overview) {
        Tweens::Cancel(*cart);
        if (step != 0 && currentCarIndex != Overview)
            MoveCart(float(currentCarIndex + step) * 2);
        else
            cart->SetPosition(float(carIndex) * 2);
        MVSoundManager::Play(&MVSoundManager::ss_Swipe);
        ShowStats(onboardingCars.at(size_t(carIndex)));
    }
    currentCarIndex = carIndex;
    FadeToVar(carIndex);
    carButtons->SetActive(carIndex == Overview);
    Pop(*selectedStatsObj, carIndex != Overview);
    Pop(*acceptButtons, carIndex != Overview);
    TooltipsHandler::HideTooltips();
    for (size_t i = 0; i < onBoardingCameras.size(); ++i) onBoardingCameras[i]->SetActive(int(i) == carIndex);
}

void LobbyOnBoarding::MoveCart(float position) {
    Tweens::Value(cart.Get(), cart->Position(), position, waitTime, [this](float now) {
        cart->SetPosition(now);
    }).With(Ease::QuadInOut);
}

void LobbyOnBoarding::ShowStats(const Ptr<Car>& car) {
    selectedStats->SetToCar(car, false);
    auto& handler = *MVManagers::instance->mvCarhandler;
    selectedUnicar->SetSprite(handler.GetUnicarNameSprite(car->carData->UniqueCarKey));
    selectedUnicar->SetNativeSize();
}

void LobbyOnBoarding::OnSwipe(SwipeDirection direction) {
    if (!startedup || isChosen || MVMessage::IsShowingSomething()) return;
    int last = int(onboardingCars.size()) - 1;
    if (direction == SwipeDirection::LEFT)
        MoveToCar(currentCarIndex > 0 ? currentCarIndex - 1 : last, -1);
    else
        MoveToCar(currentCarIndex < last ? currentCarIndex + 1 : 0, 1);
}

void LobbyOnBoarding::FadeToVar(int carIndex) {
    float gravel = gravelSound->volume;
    std::vector<float> engines;
    for (auto& sound : carSounds) engines.push_back(sound->masterVolume);
    Tweens::Cancel(soundFader);
    soundFader = &Tweens::Value(this, 0, 1, 0.3f, [=, this](float share) {
        MVSoundManager::SetVolume(*gravelSound, Lerp(gravel, carIndex == 0 ? 1.0f : 0.0f, share));
        for (size_t i = 0; i < carSounds.size(); ++i) {
            float volume = carIndex == Overview ? 0.1f : int(i) == carIndex ? 0.5f : 0;
            MVSoundManager::SetVolume(*carSounds[i], Lerp(engines[i], volume, share));
        }
    });
}

void LobbyOnBoarding::SelectCar() {
    if (currentCarIndex == Overview) return; // the button takes touches while it shrinks away
    std::string name = onboardingCars.at(size_t(currentCarIndex))->carData->unicar()->GetName();
    MVMessage::ShowQuestion(Localized("onboarding_selectcar"),
                            FillText(Localized("onboarding_selectcar_question"), name))
        .AddButton(Localized("yes"), WhileAlive(this, &LobbyOnBoarding::OnSelectCar), ButtonStyle::NORMAL)
        .AddButton(Localized("no"), TooltipsHandler::HideTooltips, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(TooltipsHandler::HideTooltips)
        .EnqeueMVMessageInstance();
}

void LobbyOnBoarding::OnSelectCar() {
    if (isChosen || currentCarIndex == Overview) return;
    isChosen = true;
    TooltipsHandler::HideTooltips();
    acceptButtons->SetActive(false);
    Pop(*selectedStatsObj, false);
    MVSceneloader::instance->SetGenericLoading(true);
    auto onError = [this](const BackendAnswer& answer) {
        OnCarSet();
        RequestProblem::TellBriefly(answer);
    };
    MVManagers::Backend().onboarding->SetOnboardingCar(
        currentCarIndex, WhileAlive(this, &LobbyOnBoarding::OnCarSet), WhileAlive(this, onError));
}

// No step is made before the player has the car.
void LobbyOnBoarding::OnCarSet() {
    MVSceneloader::instance->SetGenericLoading(false);
    isChosen = bool(MVOnboarding::GetOnboardingCar());
    if (!isChosen) return ShowCar(currentCarIndex);
    MVOnboarding::AdvanceTheOnboarding(State::CHOOSEACAR);
    LoadFirstRace(false);
}

void LobbyOnBoarding::LoadFirstRace(bool forceLoadGraphics) {
    Start(HandOverIE(SCENES::DizivUzer, forceLoadGraphics));
}

void LobbyOnBoarding::LoadRaceScreen() { Start(HandOverIE(SCENES::MVRaces, true)); }

Routine LobbyOnBoarding::HandOverIE(SCENES scene, bool forceLoadGraphics) {
    if (forceLoadGraphics) MVSceneloader::instance->KeepCover();
    co_await Until{[] { return !MVSceneloader::instance->IsLoading(); }}; // or it would lift the new cover
    Ref<CustomLoadScreen> cover;
    if (forceLoadGraphics) cover = MVSceneloader::instance->StopLoadSceneGraphics();
    co_await Until{[] { return !MVCarHandler::playerCarlist.empty(); }};
    MVOnboarding::CreateOnboardingRaces();
    if (scene == SCENES::DizivUzer) {
        MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
        DizivUzerController::HandOver(MVManagers::Backend().races->PlayerRaceList().at(0),
                                      MVOnboarding::GetOnboardingCar());
    }
    MVSceneloader::instance->ForceLoadSceneDisableBack(scene, true, cover.Get());
}
