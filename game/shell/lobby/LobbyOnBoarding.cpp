#include "game/shell/lobby/LobbyOnBoarding.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/core/Culture.h"
#include "engine/render/Camera.h"
#include "engine/render/rig/Director.h"
#include "engine/render/rig/DollyCart.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/CarRequests.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/OnboardingRequests.h"
#include "game/data/MVCarHandler.h"
#include "game/data/UniCar.h"
#include "game/race_org/MVOnboarding.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/settings/MVLocalSettings.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/pages/SwipeController.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(LobbyOnBoarding);

using State = MVOnboarding::OnboardingState;

static std::string Text(const char* key) { return LocalizationManager::GetLozalizedString(key); }

// The parts of a group pop in or out one by one, and the group goes with the last one.
static void Pop(Object& group, bool in) {
    if (in) group.SetActive(true);
    for (Object* part : group.Children()) {
        Tweens::Cancel(*part);
        Tween& tween = Tweens::Scale(*part, in, 0.2f).With(Ease::Spring);
        if (!in && part == group.Children().back())
            tween.OnComplete([shown = Ref(&group)] { shown->SetActive(false); });
    }
}

void LobbyOnBoarding::OnStarted() {
    swipeController->onSwipe.Add(this, [this](SwipeDirection direction) { OnSwipe(direction); });
    MVOnboarding::AdvanceTheOnboarding(State::STARTUP);
    // The game may have ended right after the choice.
    MVManagers::Backend().cars->GetCarListForSure([self = Ref(this)] {
        if (!self) return;
        if (MVOnboarding::GetOnboardingCar())
            self->OnCarSet();
        else
            self->AskForCars();
    });
}

void LobbyOnBoarding::AskForCars() {
    MVManagers::Backend().onboarding->GetOnboardingCars(
        [self = Ref(this)](const std::vector<Ptr<Car>>& cars) {
            if (!self) return;
            if (cars.empty())
                Tweens::Call(self.Get(), 2, [self] { self->AskForCars(); }).Unscaled();
            else
                self->SpawnCars(cars);
        });
}

void LobbyOnBoarding::SpawnCars(const std::vector<Ptr<Car>>& cars) {
    onboardingCars = cars;
    onboardingCars.resize(std::min(cars.size(), onBoardingCarPos.size()));
    onBoardingObj->SetActive(true);
    auto& handler = *MVManagers::instance->mvCarhandler;
    for (size_t i = 0; i < onboardingCars.size(); ++i) {
        auto car = onboardingCars[i];
        handler.SpawnCarModelRaw(handler.Get3DModelRefrence(*car->carData), *onBoardingCarPos[i],
                                 [car](Car3DModel& model) {
                                     model.SetCar(*car);
                                     model.GetTransform().SetLocalPosition(Vec3(0));
                                     model.AddRotationToWheels(10);
                                     model.AddSuspensionPhysics();
                                 });
    }
    Director::Main()->blendStyle = BlendStyle::Cut; // the lobby is far away
    ambienceSound->volume = MVLocalSettings::soundEffectVolume * 0.4f;
    ambienceSound->Play();
    gravelSound->Play();
    ShowCar(Overview);
    TooltipsHandler::ShowTooltip(Text("onboarding_selectcar"), *selectCar_pos)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetDelay(1)
        .Start();
    MVSceneloader::instance->MoveGraphics();
}

void LobbyOnBoarding::OnUpdate() {
    Camera* camera = Camera::Main();
    if (!camera || !carButtons->IsActiveInScene()) return;
    for (size_t i = 0; i < onboardingCars.size(); ++i) {
        Vec3 place = camera->ToPixels(onBoardingCarPos[i]->transform.Position());
        onboardingCarButtons[i]->transform.SetPosition({place.x, place.y, 0});
    }
}

void LobbyOnBoarding::ShowCar(int carIndex) { MoveToCar(carIndex, 0); }

void LobbyOnBoarding::MoveToCar(int carIndex, int step) {
    if (carIndex != Overview) {
        Director::Main()->blendStyle = BlendStyle::EaseInOut;
        Tweens::Cancel(*cart);
        if (step != 0 && currentCarIndex != Overview)
            MoveCart(float(currentCarIndex + step) * 2);
        else
            cart->SetPosition(float(carIndex) * 2);
        MVSoundManager::Play(&MVSoundManager::ss_Swipe);
        auto& logo = MVManagers::instance->mvCarhandler->GetUnicarNameSprite(
            onboardingCars.at(size_t(carIndex))->carData->UniqueCarKey);
        selectedUnicar->SetSprite(logo);
        selectedUnicar->SetNativeSize();
    }
    currentCarIndex = carIndex;
    FadeSounds(carIndex);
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

void LobbyOnBoarding::OnSwipe(SwipeDirection direction) {
    if (onboardingCars.empty() || isChosen || MVMessage::IsShowingSomething()) return;
    int last = int(onboardingCars.size()) - 1;
    if (direction == SwipeDirection::LEFT)
        MoveToCar(currentCarIndex > 0 ? currentCarIndex - 1 : last, -1);
    else
        MoveToCar(currentCarIndex < last ? currentCarIndex + 1 : 0, 1);
}

void LobbyOnBoarding::FadeSounds(int carIndex) {
    float gravel = gravelSound->volume, newGravel = carIndex == 0 ? MVLocalSettings::soundEffectVolume : 0;
    std::vector<float> engines;
    for (auto& sound : carSounds) engines.push_back(sound->masterVolume);
    Tweens::Cancel(soundFader);
    soundFader = &Tweens::Value(this, 0, 1, 0.3f, [=, this](float share) {
        gravelSound->volume = Lerp(gravel, newGravel, share);
        for (size_t i = 0; i < carSounds.size(); ++i) {
            float volume = carIndex == Overview ? 0.1f : int(i) == carIndex ? 0.5f : 0;
            carSounds[i]->masterVolume = Lerp(engines[i], volume, share);
        }
    });
}

void LobbyOnBoarding::SelectCar() {
    std::string name = onboardingCars.at(size_t(currentCarIndex))->carData->unicar()->GetName();
    auto onSelect = [self = Ref(this)] {
        if (self) self->OnSelectCar();
    };
    MVMessage::ShowQuestion(Text("onboarding_selectcar"),
                            FillText(Text("onboarding_selectcar_question"), name))
        .AddButton(Text("yes"), onSelect, ButtonStyle::NORMAL)
        .AddButton(Text("no"), TooltipsHandler::HideTooltips, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(TooltipsHandler::HideTooltips)
        .EnqeueMVMessageInstance();
}

void LobbyOnBoarding::OnSelectCar() {
    if (isChosen) return;
    isChosen = true;
    TooltipsHandler::HideTooltips();
    acceptButtons->SetActive(false);
    Pop(*selectedStatsObj, false);
    MVSceneloader::instance->SetGenericLoading(true);
    MVManagers::Backend().onboarding->SetOnboardingCar(currentCarIndex, [self = Ref(this)] {
        MVSceneloader::instance->SetGenericLoading(false);
        if (self) self->OnCarSet();
    });
}

// No step is made before the player has the car.
void LobbyOnBoarding::OnCarSet() {
    isChosen = false;
    if (!MVOnboarding::GetOnboardingCar()) return ShowCar(currentCarIndex);
    isChosen = true;
    MVOnboarding::AdvanceTheOnboarding(State::CHOOSEACAR);
    MVSceneloader& loader = *MVSceneloader::instance;
    loader.ForceLoadSceneDisableBack(SCENES::MVLobby, true, loader.StopLoadSceneGraphics());
}
