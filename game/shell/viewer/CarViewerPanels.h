/*
 * Lets the user pick an item or a model by button or search, and passes the choice to a CarViewer.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class AccessoryButton;
class CarViewer;
class InputField;
class Template;

// The car viewer's two panels to choose from: every item, and every model. Each is filled when it first
// opens.
class CarViewerPanels : public Component {
public:
    void Bttn_ToggleAccessories();
    void Bttn_ToggleCar();
    void Bttn_UpdateSearchAccessory() { Search(*_accessoryParent, *_accessoryInputField); }
    // Before a panel's first opening there are no buttons to search, and this does nothing.
    void Bttn_UpdateSearchCar() { Search(*_carParent, *_carsInputField); }

private:
    void AddAccessoryButtons();
    void AddCarButtons();
    // The name becomes that of the button's object, which Search goes by, so it has to be the key.
    AccessoryButton& AddButton(Object& parent, const std::string& name);
    static void Search(const Object& parent, const InputField& field);

    Ref<CarViewer> carViewer;
    Ref<Object> _accessoryPanel, _carPanel, _accessoryParent, _carParent;
    Ref<InputField> _accessoryInputField, _carsInputField;
    // Serves both panels; its instances need an AccessoryButton and an MVButton.
    AssetPtr<Template> _accessoryBttnPrefab;
    std::string thumbnailColor; // an item

    SCENE_FIELDS(carViewer, _accessoryPanel, _carPanel, _accessoryParent, _carParent, _accessoryInputField,
                 _carsInputField, _accessoryBttnPrefab, thumbnailColor)
    SCENE_OPERATIONS(Bttn_ToggleAccessories, Bttn_ToggleCar, Bttn_UpdateSearchAccessory, Bttn_UpdateSearchCar)
};
