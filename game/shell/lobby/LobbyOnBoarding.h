#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"
#include "game/ui/loading/MVSceneloader.h"

class AudioSource;
class Car3DModel;
class CarStats;
class DollyCart;
class EngineSound;
class Image;
class Intro;
class LobbyBackground;
class Tween;
enum class SwipeDirection;
struct Car;

// Takes the lobby's place for newcomers: shows the intro, lets them choose their first car out of those that
// the backend offers, and sends them on to the scripted races.
class LobbyOnBoarding : public Component {
public:
    static constexpr int Overview = -1;

    void SetLobbyBackground(LobbyBackground& background);
    void ShowOnBoarding();
    // Behind a cover: the screen stays covered until the next scene is there.
    void LoadFirstRace(bool forceLoadGraphics);
    void LoadRaceScreen();
    // Of the lobby's buttons.
    void ShowOnlyScanner();
    void AllowAll();

    void OnIntroDone();
    // That car's engine comes to the fore.
    void FadeToVar(int carIndex);
    void ShowCar(int carIndex);
    void SelectCar();

    void OnUpdate() override;
    void OnDisabled() override;

private:
    void AskForCars();
    void SpawnCars(const std::vector<Ptr<Car>>& cars);
    void OnCarArrived(Car3DModel& model, const Car& car);
    void StartUp();
    void PlaceCarButtons();

    void MoveToCar(int carIndex, int step);
    void MoveCart(float position);
    void ShowStats(const Ptr<Car>& car);
    void OnSwipe(SwipeDirection direction);

    void OnSelectCar();
    void OnCarSet();
    Routine HandOverIE(SCENES scene, bool forceLoadGraphics);

    Ref<LobbyBackground> lobbyBackground;
    std::vector<Ptr<Car>> onboardingCars;
    std::vector<Ref<Car3DModel>> carmodels;
    Ref<Intro> introObj;
    int currentCarIndex = Overview;
    bool isIntroDone = false, startedup = false;
    bool isChosen = false; // the choice is on its way to the backend, or has arrived there
    Ref<Tween> soundFader;

    Ref<Object> onboardingRectTransform, onBoardingObj;
    std::vector<Ref<Object>> onBoardingCarPos, onBoardingCameras, onboardingCarButtons; // by the cars' places
    Ref<Object> selectCar_pos, selectedStatsObj, carButtons, acceptButtons;
    Ref<CarStats> selectedStats;
    Ref<Image> selectedUnicar;
    AssetLink<Template> introTemplate;
    std::vector<Ref<EngineSound>> carSounds;
    Ref<AudioSource> ambienceSound, gravelSound;
    Ref<DollyCart> cart; // carries the cameras; each car has two units of its way
    float waitTime = 0.1f;

    SCENE_FIELDS(onboardingRectTransform, onBoardingObj, onBoardingCarPos, onBoardingCameras,
                 onboardingCarButtons, selectCar_pos, selectedStatsObj, carButtons, acceptButtons,
                 selectedStats, selectedUnicar, introTemplate, carSounds, ambienceSound, gravelSound, cart,
                 waitTime)
    SCENE_OPERATIONS(ShowCar, SelectCar, ShowOnlyScanner, AllowAll)
};
