/*
 * Fills two panels with buttons, one for each item and one for each car model, and hands a click
 * on to the CarViewer. A panel is filled on its first opening, and opening one closes the other.
 * The buttons' object names are the keys, which the search fields are compared with.
 */
#include "game/shell/viewer/CarViewerPanels.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/CarData.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shell/viewer/CarViewer.h"
#include "game/shop/buttons/AccessoryButton.h"
#include "game/ui/buttons/MVButton.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include <algorithm>

REGISTER_COMPONENT(CarViewerPanels);

void CarViewerPanels::Bttn_ToggleAccessories() {
    // An empty parent means that the panel was not filled yet; later openings keep the buttons,
    // and with them what the last search hid.
    if (_accessoryParent->ChildCount() == 0) AddAccessoryButtons();
    _accessoryPanel->SetActive(!_accessoryPanel->IsActive());
    _carPanel->SetActive(false);
}

void CarViewerPanels::Bttn_ToggleCar() {
    if (_carParent->ChildCount() == 0) AddCarButtons();
    _carPanel->SetActive(!_carPanel->IsActive());
    _accessoryPanel->SetActive(false);
}

AccessoryButton& CarViewerPanels::AddButton(Object& parent, const std::string& name) {
    AccessoryButton& button = *_accessoryBttnPrefab->Instantiate(&parent).Get<AccessoryButton>();
    button.object->name = name;
    button.amountText->object->SetActive(false);
    return button;
}

void CarViewerPanels::AddAccessoryButtons() {
    auto items = MVManagers::instance->mvPlayerinventory->accessoryTemplates;
    // By type, within a type by falling rareness, hence the minus, and then by key.
    std::ranges::sort(items, {},
                      [](auto& item) { return std::tuple(item->itemType, -item->Rareness(), item->key); });
    for (auto& item : items) {
        Ref button(&AddButton(*_accessoryParent, item->key));
        button->SetToAccessory(*item);
        // The key and the button are captured by value, because the click comes long after this
        // loop has ended.
        button->Get<MVButton>()->OnAnimateUpCompleted.Add(
            this, [=, this, key = item->key] { carViewer->AddAccessory(key, button.Get()); });
    }
}

void CarViewerPanels::AddCarButtons() {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    std::vector<std::pair<std::string, int>> models;
    // The index is taken before sorting, as SetCar wants the place among the models and not the
    // place in the panel. If "Zed" is 0 and "Alfa" is 1, Alfa's button comes first but still calls
    // SetCar(1).
    for (auto& visuals : cars.carVisuals) models.emplace_back(visuals->modelKey, int(models.size()));
    std::ranges::sort(models);
    for (int place = 0; auto& [key, index] : models) {
        AccessoryButton& button = AddButton(*_carParent, key);
        button.SetRarity(0);
        button.rarenessText->SetText("");
        button.itemNameText->SetText(key);
        button.Get<MVButton>()->OnAnimateUpCompleted.Add(this, [this, index] { carViewer->SetCar(index); });

        CarData car;
        CarViewer::SetToModel(car, key);
        car.accessories = {thumbnailColor};
        // The running place keeps the IDs of these made-up cars apart.
        car.SetGsID("CARVIEWER" + std::to_string(place++) + key);
        // The picture may arrive when the button is already gone; WhileAlive then drops it.
        CaptureCarImages::GetCarSprite(car, WhileAlive(button.itemImage.Get(), &Image::SetSprite));
    }
}

// Shows the buttons whose name contains the text, with upper and lower case told apart. An empty
// field brings them all back, since an empty text is found in every name.
void CarViewerPanels::Search(const Object& parent, const InputField& field) {
    for (Object* button : parent.Children())
        button->SetActive(button->name.find(field.GetText()) != std::string::npos);
}
