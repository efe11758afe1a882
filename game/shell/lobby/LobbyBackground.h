#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"

class Car3DModel;
class CarNameAndTag;
class Image;
class SwipeController;
class VirtualCamera;
enum class SwipeDirection;
struct Car;

// The road behind the lobby, with the player's cars side by side. A swipe leads to the next one.
class LobbyBackground : public Component {
public:
    static inline std::string lastShownCarID; // the lobby opens on it again

    Ref<SwipeController> swipeController;
    Ref<Object> normalGroundObj,
        backgroundGraphics;      // all that is seen and lit; the onboarding brings its own
    bool moveBackground = false; // as if the cars drove

    // Builds the row anew. Ignored while it is being built.
    void CreateCars();
    // Leads newcomers to their next step instead.
    void ShowOnBoarding();
    void ForceCameraPos();
    void JumpCurrentCar();
    // Without a car it stays hidden.
    void ShowNameTag(bool show);
    // Empty when there is no car.
    std::string CurrentCarID() const;

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void OnUpdate() override;

private:
    struct ShownCar {
        Ptr<Car> car;
        Ref<Car3DModel> model;
        Ref<Object> lane;    // holds the model and its dust
        bool isDone = false; // it has arrived, or never will
    };

    static std::vector<Ptr<Car>> ChooseCars();
    void ShowRow();
    void SpawnCar(size_t index);
    void OnArrived(size_t index, Car3DModel& model);
    void AddWheelEffects(Car3DModel& model, Object& lane) const;
    void SetDone(size_t index);
    const ShownCar* Focused() const;

    void OnSwipe(SwipeDirection direction);
    void OnDrag(Vec2 way);
    void SetCurrentFocus(int index);
    void SetCarLogo(float delay);
    void CreateScrollPoints();
    void SetCurrentScrollPoint();
    Vec3 CameraPlace() const;
    void Drift();

    std::vector<ShownCar> currentCars;
    int currentFocus = 0;
    bool isSpawning = false, tweening = false;
    float xPlus = 0, xPlusLerp = 0; // how far the finger has pulled the camera
    Vec3 startPos{0, 0, 0};
    std::vector<Ref<Image>> scrollPoints;

    Ref<CarNameAndTag> carNameAndTag;
    Ref<VirtualCamera> virtualCamera;
    Ref<Object> lookAtObj, spawnTransform, scrollRT, scollPointTemplate;
    AssetPtr<Template> frontWheelParticles, backWheelParticles;
    std::vector<Ref<Object>> backgroundObjs;
    float backgroundSpeed = 10;
    Color colorFull, colorGray;
    AssetLink<Template> lobbyOnboardingTemplate;

    SCENE_FIELDS(swipeController, normalGroundObj, backgroundGraphics, carNameAndTag, virtualCamera,
                 lookAtObj, spawnTransform, scrollRT, scollPointTemplate, frontWheelParticles,
                 backWheelParticles, backgroundObjs, backgroundSpeed, colorFull, colorGray,
                 lobbyOnboardingTemplate)
};
