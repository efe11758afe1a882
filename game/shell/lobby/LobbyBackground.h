#pragma once
#include "engine/core/Color.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Component.h"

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
    Ref<SwipeController> swipeController;
    Ref<CarNameAndTag> carNameAndTag;
    bool moveBackground = false; // as if the cars drove

    // Builds the row anew. Ignored while it is being built.
    void CreateCars();
    // Lets newcomers choose their first car.
    void ShowOnBoarding();
    void ForceCameraPos();
    void JumpCurrentCar();
    // Empty when there is no car.
    std::string CurrentCarID() const;

    void OnStarted() override;
    void OnDestroyed() override;
    void OnUpdate() override;

private:
    struct ShownCar {
        Ptr<Car> car;
        Ref<Car3DModel> model;
        bool isDone = false; // it has arrived, or never will
    };

    void RemoveCars();
    static std::vector<Ptr<Car>> ChooseCars();
    void SpawnCar(size_t index);
    void OnArrived(size_t index, Object& made);
    void SetDone(size_t index);
    void CreateScrollPoints();

    void OnSwipe(SwipeDirection direction);
    void OnDrag(Vec2 way);
    void SetCurrentFocus(int index);
    void SetCarLogo(float delay);
    void SetCurrentScrollPoint();
    Vec3 CameraPlace() const;
    void Drift();

    static inline std::string lastShownCarID; // the lobby opens on it again

    std::vector<ShownCar> currentCars;
    int currentFocus = 0, startCarIndex = 0;
    bool isSpawning = false, tweening = false;
    float xPlus = 0, xPlusLerp = 0; // how far the finger has pulled the camera
    Vec3 startPos{0, 0, 0};
    std::vector<Ref<Image>> scrollPoints;

    Ref<VirtualCamera> virtualCamera;
    Ref<Object> lookAtObj, spawnTransform, scrollRT, scollPointTemplate;
    std::vector<Ref<Object>> backgroundObjs;
    float backgroundSpeed = 10;
    Color colorFull, colorGray;
    AssetLink<Template> lobbyOnboardingTemplate;

    SCENE_FIELDS(swipeController, carNameAndTag, virtualCamera, lookAtObj, spawnTransform, scrollRT,
                 scollPointTemplate, backgroundObjs, backgroundSpeed, colorFull, colorGray,
                 lobbyOnboardingTemplate)
};
