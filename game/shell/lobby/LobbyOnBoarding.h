#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class AudioSource;
class DollyCart;
class EngineSound;
class Image;
class SwipeController;
class Tween;
enum class SwipeDirection;
struct Car;

// Newcomers choose their first car here, out of those that the backend offers.
class LobbyOnBoarding : public Component {
public:
    static constexpr int Overview = -1;

    void ShowCar(int carIndex);
    void SelectCar();

    void OnStarted() override;
    void OnUpdate() override;

private:
    void AskForCars();
    void SpawnCars(const std::vector<Ptr<Car>>& cars);
    void MoveToCar(int carIndex, int step);
    void MoveCart(float position);
    void OnSwipe(SwipeDirection direction);
    void FadeSounds(int carIndex);

    void OnSelectCar();
    void OnCarSet();

    std::vector<Ptr<Car>> onboardingCars;
    int currentCarIndex = Overview;
    bool isChosen = false; // the choice is on its way to the backend
    Ref<Tween> soundFader;

    Ref<SwipeController> swipeController;
    Ref<Object> onBoardingObj;                                                          // all that is seen
    std::vector<Ref<Object>> onBoardingCarPos, onBoardingCameras, onboardingCarButtons; // by the cars' places
    Ref<Object> selectCar_pos, selectedStatsObj, carButtons, acceptButtons;
    Ref<Image> selectedUnicar;
    std::vector<Ref<EngineSound>> carSounds;
    Ref<AudioSource> ambienceSound, gravelSound;
    Ref<DollyCart> cart; // carries the cameras; each car has two units of its way
    float waitTime = 0.1f;

    SCENE_FIELDS(swipeController, onBoardingObj, onBoardingCarPos, onBoardingCameras, onboardingCarButtons,
                 selectCar_pos, selectedStatsObj, carButtons, acceptButtons, selectedUnicar, carSounds,
                 ambienceSound, gravelSound, cart, waitTime)
    SCENE_OPERATIONS(ShowCar, SelectCar)
};
