#include "game/garage/workshop/ViewWorkshop.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/garage/workshop/WorkshopCamera.h"
#include "game/garage/workshop/WorkshopItemList.h"
#include "game/garage/workshop/WorkshopQuestions.h"
#include "game/shop/buttons/CategoryButton.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/RequestProblem.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "services/backend/BackendSdk.h"
#include <algorithm>

REGISTER_COMPONENT(ViewWorkshop);

static std::string CategoryName(ViewWorkshop::ItemType type) {
    return Localized(Culture::Invariant().ToLower(NameOf(type)));
}

void ViewWorkshop::OnCreated() {
    CreateCategoryButtons();
    itemList->onFit.Add(this, [this](const BaseInventoryItem& item) { AddAccessory(item); });
    itemList->onTakeOff.Add(this, [this](const BaseInventoryItem& item) { ShowPreview({&item, true}); });
    MVManagers::Backend().cars->onCarsLoaded.Add(this, [this] { // with a change whose answer was lost
        if (object->IsActiveInScene() && !preview.item) UpdatedCar(CurrentCar()->carData->gsID());
    });
}

void ViewWorkshop::OnEnabled() {
    MVPlayerInventory::newInventory.clear();
    TooltipsHandler::HideTooltips();
    carStats->dragToRotateObject->SetRotationSpeed(0);
    cameraSettingsObj->SetActive(true);
    ss_ShowCustomize->PlaySound();
    ShowList(ItemType::NOTSET);
}

void ViewWorkshop::OnDisabled() {
    if (cameraSettingsObj) cameraSettingsObj->SetActive(false);
    SetWaiting(false);
}

// By its id: the records are new whenever the cars are loaded.
Ptr<Car> ViewWorkshop::CurrentCar() const {
    Ptr<Car> car = Car::GetCarFromID(carStats->currentCar->carData->gsID());
    return car ? car : carStats->currentCar;
}

void ViewWorkshop::CreateCategoryButtons() {
    for (int number = int(ItemType::BUCKETS); number < int(ItemType::OTHER); ++number) {
        auto type = ItemType(number);
        Object& made = categoryButtonTemplate->Instantiate(categoryContent.Get());
        made.Add<CanvasGroup>();
        made.name = NameOf(type);
        made.Get<CategoryButton>()->itemNameText->SetText(CategoryName(type));
        made.Get<CategoryButton>()->itemImage->SetSprite(buttonIcons.at(size_t(number - 1)));
        auto& button = *made.Get<MVButton>();
        button.OnAnimateUpCompleted.Add(this, [this, type] { OnSelectCategory(type); });
        categoryButtons[type] = &button;
    }
}

void ViewWorkshop::UpdateCategoryButtons() {
    const MVPlayerInventory& inventory = *MVManagers::instance->mvPlayerinventory;
    std::vector<ItemType> usable = inventory.playerCategories;
    for (const std::string& key : CurrentCar()->carData->accessories)
        if (const BaseInventoryItem* item = inventory.GetAccessory(key)) usable.push_back(item->itemType);
    for (auto& [type, button] : categoryButtons) {
        bool isUsable = std::ranges::count(usable, type) > 0;
        button->SetInteractable(isUsable);
        button->Get<CanvasGroup>()->SetAlpha(isUsable ? 1 : 0.35f);
    }
}

void ViewWorkshop::OnSelectCategory(ItemType category) {
    if (!object->IsActiveInScene()) return; // the player has left while the button sprang back
    itemList->CreateAccessoryButtons(category, *CurrentCar(), carStats->CurrentCarObj());
    ShowList(category);
}

void ViewWorkshop::ShowList(ItemType category) {
    currentAccessoryType = category;
    bool showsItems = category != ItemType::NOTSET;
    categoryButtonsObj->SetActive(!showsItems);
    accessoryButtonsObj->SetActive(showsItems);
    // It slides in from the right, as the list springs back.
    Object& content = showsItems ? *accessoryContent : *categoryContent;
    Layout::Rebuild(content);
    content.GetRect().SetAnchoredPosition(
        {MVscreenresolutionHelper::CanvasWidth + content.GetRect().Size().x / 2, 0});
    accessoryCategoryText->SetText(
        Culture::Current().ToUpper(showsItems ? CategoryName(category) : Localized("workshop")));
    UpdateCategoryButtons();
    ResetCar();
    SwitchCamera();
}

void ViewWorkshop::SwitchCamera() {
    Car3DModel* model = carStats->CurrentCarObj();
    if (!model) return;
    for (auto& camera : cameraSettings) camera->object->SetActive(false);
    cameraSettings.at(size_t(currentAccessoryType))->Show(*model);
}

void ViewWorkshop::OnBackButton() {
    if (MVMessage::IsShowingMessage() || !object->IsActiveInScene()) return;
    if (currentAccessoryType == ItemType::NOTSET) return carStats->DisableSecondaryScreen();
    ShowList(ItemType::NOTSET);
}

void ViewWorkshop::AddAccessory(const BaseInventoryItem& item) {
    if (item.itemType != ItemType::PLATES) return ShowPreview({&item});
    if (currentAccessoryType != item.itemType) return;
    itemList->Choose(&item);
    WorkshopQuestions::AskForPlate(
        WhileAlive(this, [this, &item](const std::string& plate) { ShowPreview({&item, false, plate}); }),
        WhileAlive(this, &ViewWorkshop::ResetCar));
}

void ViewWorkshop::ShowPreview(const Preview& newPreview) {
    const BaseInventoryItem& item = *newPreview.item;
    Car3DModel* model = carStats->CurrentCarObj();
    if (!model || currentAccessoryType != item.itemType) return;
    preview = newPreview;
    model->SetCar(*CurrentCar());
    if (preview.comesOff)
        model->RemoveAccessory(item.key);
    else if (item.itemType == ItemType::PLATES)
        model->SetPlate(preview.plate);
    else
        model->AddAccessory(item.key);
    model->CarJump(false);
    if (auto& sound = customizeSounds.at(size_t(item.itemType))) sound->PlaySound();
    itemList->Choose(&item);
    SetAcceptButton(ChangesCar(preview));
}

// The same paint or plate again would be paid for nothing.
bool ViewWorkshop::ChangesCar(const Preview& change) const {
    const CarData& car = *CurrentCar()->carData;
    if (change.comesOff) return true;
    if (change.item->itemType == ItemType::PLATES) return change.plate != car.custom_plate;
    if (auto* color = Car3DModel::ColorOf(change.item)) return color != &Car3DModel::ColorOf(car);
    return std::ranges::count(car.accessories, change.item->key) == 0;
}

void ViewWorkshop::ResetCar() {
    preview = {};
    if (Car3DModel* model = carStats->CurrentCarObj()) model->SetCar(*CurrentCar());
    itemList->Choose(nullptr);
    SetAcceptButton(false);
}

void ViewWorkshop::SetAcceptButton(bool set) {
    using Icon = MVSceneloader::BTTNBACK_ICON;
    bttn_Accept->SetActive(set);
    bttn_Back->object->GetRect().SetAnchoredX(set ? 80 : 0);
    bttn_Back->SetButtonIcon(
        MVSceneloader::instance->GetBackBttnIconSprite(set ? Icon::DEFAULT : Icon::BACK));
}

void ViewWorkshop::OnAcceptButton() {
    if (!preview.item) return;
    Ptr<Car> car = CurrentCar();
    auto send = WhileAlive(this, [this, id = car->carData->gsID(), change = preview] { Send(id, change); });
    if (preview.comesOff)
        WorkshopQuestions::AskToTakeOff(*car, *preview.item, send);
    else
        WorkshopQuestions::AskToFit(*car, *preview.item, send);
}

// For the answer to a change. Another one meanwhile would not know what it has to replace.
void ViewWorkshop::SetWaiting(bool set) {
    if (std::exchange(isWaiting, set) != set && MVSceneloader::instance)
        MVSceneloader::instance->SetGenericLoading(set);
}

void ViewWorkshop::Send(const std::string& carID, const Preview& change) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsConnectedOrTell()) return;
    CarRequests& cars = *backend.cars;
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (!car) return;
    // The thumbnail is renewed also when the garage has been left by then.
    auto onDone = [endWait = WhileAlive(this, [this] { SetWaiting(false); }),
                   show = WhileAlive(this, &ViewWorkshop::UpdatedCar)](const std::string& gsID) {
        endWait();
        Ptr<Car> changed = Car::GetCarFromID(gsID);
        if (!changed) return;
        CaptureCarImages::SaveCarImage(changed);
        show(gsID);
    };
    const std::string& key = change.item->key;
    std::string replaced = WorkshopQuestions::FindAccessoryToRemove(*car, *change.item);
    bool isPlate = change.item->itemType == ItemType::PLATES;
    SetWaiting(true);
    auto onError = [=](const BackendAnswer& answer) {
        onDone(carID); // the old one may be off although the new one is refused
        if (isPlate && !answer.IsUnheard()) return WorkshopQuestions::ShowPlateError();
        RequestProblem::TellBriefly(answer);
    };
    if (change.comesOff)
        cars.RemoveAccessoryFromCar(car, key, "", onDone, onError);
    else if (!replaced.empty())
        cars.RemoveAccessoryFromCar(car, replaced, key, onDone, onError);
    else if (isPlate)
        cars.SetCarPlate(car, change.plate, onDone, onError);
    else
        cars.AddAccessoryToCar(car, key, onDone, onError);
    ss_CustomizeDone->PlaySound();
    ShowList(ItemType::NOTSET);
}

void ViewWorkshop::UpdatedCar(const std::string& gsID) {
    if (carStats->currentCar && carStats->currentCar->carData->gsID() == gsID) {
        carStats->currentCar = CurrentCar();
        itemList->CreateAccessoryButtons(currentAccessoryType, *CurrentCar(), carStats->CurrentCarObj());
        UpdateCategoryButtons();
        ResetCar();
    }
    onCustomizeCar.Raise();
}
