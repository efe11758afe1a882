#include "game/shell/viewer/CarViewer.h"
#include "engine/core/Log.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Records.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/MVOnboarding.h"
#include "game/garage/list/MVCarlist.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shop/buttons/AccessoryButton.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/motion/RotateByAmount2.h"
#include "game/visuals/cars/wheels/SuspensionCar.h"
#include <algorithm>
#include <numeric>

REGISTER_COMPONENT(CarViewer);

void CarViewer::OnStarted() {
    CheckLists();
    ShowCar();
}

void CarViewer::CheckLists() {
    const MVManagers& hub = *MVManagers::instance;
    auto& palette = hub.colorHandler->carColors;
    if (colorList.empty()) {
        colorList.resize(palette.size());
        std::iota(colorList.begin(), colorList.end(), 0);
    }
    if (backgroundList.empty())
        std::ranges::copy_if(colorList, std::back_inserter(backgroundList), [&](int index) {
            return !excludeColors || !std::ranges::count(excludeRandomColors, palette[index]->colorName);
        });
    if (modelList.empty()) modelList = hub.mvCarhandler->carVisuals;
    if (unicarList.empty()) unicarList = hub.mvUnicarManager->UnicarList();
    if (accessoryList.empty())
        std::ranges::copy_if(hub.mvPlayerinventory->accessoryTemplates, std::back_inserter(accessoryList),
                             [](auto& item) {
                                 using enum BaseInventoryItem::ItemType;
                                 return item->itemType != BUCKETS && item->itemType != WHEELS &&
                                        !item->inventoryPrefab.IsEmpty();
                             });
}

int CarViewer::Count() const {
    return int(currentCarType == CarType::MODEL ? modelList.size() : unicarList.size());
}

void CarViewer::Bttn_ChangeCar(int direction) {
    currentCarIndex += direction;
    if (currentCarIndex < 0) currentCarIndex = Count() - 1;
    if (currentCarIndex >= Count()) {
        currentCarIndex = 0;
        autoSaveImages = false;
    }
    ShowCar();
}

void CarViewer::Bttn_ToggleCarType() {
    currentCarType = currentCarType == CarType::MODEL ? CarType::UNICAR : CarType::MODEL;
    currentCarIndex = 0;
    ShowCar();
}

void CarViewer::SetCar(int index) {
    currentCarType = CarType::MODEL;
    currentCarIndex = index;
    ShowCar();
}

std::string CarViewer::CurrentName() const {
    return currentCarType == CarType::MODEL ? modelList.at(currentCarIndex)->modelKey
                                            : unicarList.at(currentCarIndex)->Uni_key;
}

void CarViewer::SetToModel(BaseCarData& record, const std::string& modelKey) {
    record.OverriddenUnicar = UniCar::CreatePlaceholderUnicar(modelKey, modelKey, modelKey);
    record.OverriddenUnicar->Primary_tag = "GENERAL";
    record.custom_plate = modelKey;
}

Ptr<CarData> CarViewer::CurrentRecord() const {
    if (currentCarType == CarType::UNICAR) return MVCarHandler::GetUnicarCarData(CurrentName());
    auto record = Make<CarData>();
    SetToModel(*record, CurrentName());
    int color = colorList.at(currentCarIndex % colorList.size());
    record->color = MVManagers::instance->colorHandler->carColors.at(color)->color.ToHex();
    return record;
}

void CarViewer::ShowCar() {
    if (keepRotation && car) startYaw = Yaw();
    stand->DestroyChildren();
    nameText->SetText(FillText("{0}  {1}/{2}", CurrentName(), currentCarIndex + 1, Count()));
    ShowBackground();
    isLoadingCar = true;
    Ptr<CarData> record = CurrentRecord();
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    // Into a place of its own: when that has gone with the next choice, this car does not come at all.
    CarSpawner::SpawnCarModelRaw(cars.Get3DModelRefrence(*record), Object::Create("Place", stand.Get()),
                                 WhileAlive(this, [=, this](Car3DModel& model) { Place(model, *record); }),
                                 WhileAlive(this, [this] { isLoadingCar = false; }));
}

void CarViewer::Place(Car3DModel& model, const CarData& record) {
    car = &model;
    isLoadingCar = false;
    model.SetCar(record);
    for (const std::string& key : _addedAccessories) model.AddAccessory(key);
    model.SetShouldCheckTrackVariant(false);
    model.GetTransform().Reset();
    model.CreateShadow(false);
    if (addParticles) CarSpawner::AddSmoke(model);
    if (rotateWheels) model.AddRotationToWheels(5);
    model.object->Add<RotateByAmount2>().rotateAmount = {0, rotateSpeed, 0};
    RotateCarsToAngle(startYaw);
}

// Pale, and from the other end of the palette than a model's paint.
void CarViewer::ShowBackground() {
    if (autoSaveImages && !backGroundColors.empty()) {
        camera->backgroundColor = backGroundColors.front();
    } else if (size_t count = backgroundList.size()) {
        int index = backgroundList[(currentCarIndex + count / 2) % count];
        camera->backgroundColor =
            Lerp(MVManagers::instance->colorHandler->carColors.at(index)->color, Color(1, 1, 1), 0.55f);
    }
}

void CarViewer::AddAccessory(const std::string& key, AccessoryButton* button) {
    bool isAdded = std::erase(_addedAccessories, key) == 0;
    if (isAdded) _addedAccessories.push_back(key);
    if (car && isAdded) car->AddAccessory(key, true, true);
    if (car && !isAdded) car->RemoveAccessory(key);
    if (button) button->equippedObj->SetActive(isAdded);
}

void CarViewer::Bttn_ShowScannedCar() {
    if (ShowACar::IsShowingCar()) return;
    Ptr<CarData> record = MVOnboarding::CreateFakeCar(0, nullptr);
    record->accessories = _addedAccessories;
    SetToModel(*record, CurrentRecord()->unicar()->Get3DModelKey());
    revealedCar = Car::GetCarFromCardata(record);
    screen->SetActive(false);
    ShowACar::ShowANewCar(revealedCar, true);
    ShowACar::instance->OnCloseShowACar = WhileAlive(this, [this] {
        ShowACar::instance->object->Destroy();
        ForgetRevealedCar();
        screen->SetActive(true);
    });
}

// The reveal takes every car for one that the player has gained.
void CarViewer::ForgetRevealedCar() {
    if (!revealedCar) return;
    std::erase(MVCarHandler::newCars, revealedCar->carData->gsID());
    std::erase(MVCarHandler::playerCarlist, std::exchange(revealedCar, nullptr));
    MVCarHandler::SetUpDictionary();
}

Object* CarViewer::Turned() const {
    if (!car) return nullptr;
    Object* parent = car->object->Parent();
    return parent->Get<SuspensionCar>() ? parent : car->object;
}

float CarViewer::Yaw() const { return car ? Turned()->transform.LocalEuler().y : 0; }

void CarViewer::RotateCarsToAngle(float angle) {
    if (car) Turned()->transform.SetLocalEuler({0, angle, 0});
}

void CarViewer::WhileDragging(float angle) {
    if (!car) return;
    SetSpinning(false);
    Vec3 angles = Turned()->transform.LocalEuler();
    Turned()->transform.SetLocalEuler({angles.x, angle, angles.z});
}

void CarViewer::SetSpinning(bool set) {
    if (auto* spin = car ? Turned()->Get<RotateByAmount2>() : nullptr) spin->SetEnabled(set);
}

void CarViewer::AddPhysics() {
    if (!car || Turned() != car->object) return;
    SetSpinning(false);
    RotateCarsToAngle(0);
    if (car->shadowTransform) car->shadowTransform->Destroy(); // it would stay behind
    car->AddRotationToWheels(15);
    car->AddSuspensionPhysicsv2();
    car->GetTransform().SetLocalPosition(Vec3(0)); // these springs have their origin on the ground
    Turned()->transform.SetLocalPosition({0, 0.3f, 0});
    Turned()->transform.SetEuler({0, carRotation, 0});
    Turned()->Get<SuspensionCar>()->SetLockY(carRotation);
}

void CarViewer::SaveScreen() {
    std::string file = "Screenshot" + std::to_string(GetScreenID()) + ".png";
    Log::Print("Saving to path: " + (Folders::Desktop() / file).string());
    Files::Write(file, Screen::Capture(superSizeInt, false).EncodePng(), Folders::Desktop());
}

void CarViewer::LoadTextFile() {
    if (ressourceFile.empty()) return;
    auto json = Json::Parse(Files::ReadText(ressourceFile, Folders::BuiltIn()).value_or(""));
    auto list = json ? Records::FromJson<TestCarList>(*json) : nullptr;
    if (!list) return Log::Warning("the test cars cannot be read: " + ressourceFile);
    testFile = *list;
    Log::Print("Loaded cars: " + std::to_string(testFile.items.size()));
}

void CarViewer::OnUpdate() {
    if (revealedCar || InputField::Focused()) return;
    if (Input::WentDown(Key::Left))
        Bttn_ChangeCar(-1);
    else if (Input::WentDown(Key::Right))
        Bttn_ChangeCar(1);
    else if (Input::WentDown(Key::Return))
        return Bttn_ShowScannedCar();

    if (isLoadingCar) nextSave = std::max(nextSave, Clock::Time() + 0.1); // wheels and items follow the car
    if (!autoSaveImages || Clock::Time() <= nextSave) return;
    SaveScreen();
    if (!backGroundColors.empty()) std::ranges::rotate(backGroundColors, backGroundColors.begin() + 1);
    Bttn_ChangeCar(1);
    nextSave = Clock::Time() + 0.01;
}
