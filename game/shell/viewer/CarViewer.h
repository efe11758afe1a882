#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/cars/CarData.h"

class AccessoryButton;
class BaseInventoryItem;
class Camera;
class Car3DModel;
class CarVisuals;
class Text;
struct Car;

// For makers of the game: shows each model or car type with any items, turns it and takes pictures of it.
class CarViewer : public Component {
public:
    enum class CarType { UNICAR, MODEL };
    struct TestCarList {
        std::vector<Ptr<CarData>> items;

        FIELDS(items)
    };

    static constexpr int CallbackOrder = -1; // reads Return before a search field gives up the focus for it

    CarType currentCarType = CarType::MODEL;
    int currentCarIndex = 0;
    Ref<Car3DModel> car; // none while the next one is on its way

    std::vector<Ptr<UniCar>> unicarList;
    std::vector<AssetPtr<CarVisuals>> modelList;
    std::vector<int> colorList, backgroundList; // places in the palette
    std::vector<AssetPtr<BaseInventoryItem>> accessoryList;
    TestCarList testFile;

    // They hold from the next car on.
    float rotateSpeed = 0.25f;
    bool keepRotation = false, addParticles = true, rotateWheels = true;

    bool autoSaveImages = false; // a screenshot of each car, up to the last one
    int superSizeInt = 20;

    void CheckLists();
    void Bttn_ChangeCar(int direction);
    void Bttn_ToggleCarType();
    // By its place among the models.
    void SetCar(int index);
    bool IsLoadingCar() const { return isLoadingCar; }
    std::string CurrentName() const;
    // Fits the item, or takes it off again.
    void AddAccessory(const std::string& key, AccessoryButton* button);
    void Bttn_ShowScannedCar();
    // Gives the record a car type that is nothing but this model.
    static void SetToModel(BaseCarData& record, const std::string& modelKey);

    void OnRotateCars(float angle) { RotateCarsToAngle(Yaw() - angle); }
    void RotateCarsToAngle(float angle);
    float StartDragging() const { return Yaw(); }
    void WhileDragging(float angle);
    void EndDragging() { SetSpinning(true); }
    void AddPhysics();

    void Bttn_SaveAll() { autoSaveImages = true; }
    void SaveScreen();
    int GetScreenID() { return ++screenID; }
    void LoadTextFile();

    void OnStarted() override;
    void OnUpdate() override;
    void OnDestroyed() override { ForgetRevealedCar(); }

private:
    int Count() const;
    Ptr<CarData> CurrentRecord() const;
    void ShowCar();
    void Place(Car3DModel& model, const CarData& record);
    void ShowBackground();
    // The car, or the springs that it stands on; none without a car.
    Object* Turned() const;
    float Yaw() const;
    void SetSpinning(bool set);
    void ForgetRevealedCar();

    Ref<Object> stand, screen;
    Ref<Camera> camera;
    Ref<Text> nameText;
    bool excludeColors = true;
    std::vector<std::string> excludeRandomColors; // from the backgrounds
    std::vector<Color> backGroundColors;          // in their place, while screenshots are saved
    float carRotation = 0;                        // on springs
    std::string ressourceFile;                    // among the built-in files

    std::vector<std::string> _addedAccessories;
    Ptr<Car> revealedCar;
    bool isLoadingCar = false;
    float startYaw = 215;
    double nextSave = 0.2;
    int screenID = 0;

    SCENE_FIELDS(currentCarType, rotateSpeed, keepRotation, addParticles, rotateWheels, autoSaveImages,
                 superSizeInt, stand, screen, camera, nameText, excludeColors, excludeRandomColors,
                 backGroundColors, carRotation, ressourceFile)
    SCENE_OPERATIONS(Bttn_ChangeCar, Bttn_ToggleCarType, Bttn_ShowScannedCar, Bttn_SaveAll, AddPhysics,
                     SaveScreen, LoadTextFile)
};
ENUM_NAMES(CarViewer::CarType, UNICAR, MODEL)
