#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/data/cars/BaseInventoryItem.h"
#include <map>

class MVButton;
class SoundSource;
class Text;
class ViewCarStats;
class WorkshopCamera;
class WorkshopItemList;
struct Car;

// Where the car of the profile is painted and dressed. An item is tried on the model first; only what the
// player confirms goes to the backend.
class ViewWorkshop : public Component {
public:
    using ItemType = BaseInventoryItem::ItemType;

    Event<> onCustomizeCar; // a car has changed its looks

    void OnSelectCategory(ItemType category);
    void OnAcceptButton();
    void OnBackButton();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // What the model shows beyond the car's record.
    struct Preview {
        const BaseInventoryItem* item = nullptr; // none: nothing
        bool comesOff = false;
        std::string plate = "";
    };

    Ptr<Car> CurrentCar() const;
    void CreateCategoryButtons();
    void UpdateCategoryButtons();
    void ShowList(ItemType category);
    void SwitchCamera();

    void AddAccessory(const BaseInventoryItem& item);
    void ShowPreview(const Preview& newPreview);
    void ResetCar();
    bool ChangesCar(const Preview& change) const;
    void SetAcceptButton(bool set);
    void SetWaiting(bool set);
    void Send(const std::string& carID, const Preview& change);
    void UpdatedCar(const std::string& gsID);

    Ref<ViewCarStats> carStats;
    Ref<WorkshopItemList> itemList;
    AssetPtr<Template> categoryButtonTemplate;
    Ref<Object> categoryButtonsObj, accessoryButtonsObj, categoryContent, accessoryContent;
    Ref<Object> bttn_Accept;
    Ref<MVButton> bttn_Back;
    std::vector<AssetPtr<Sprite>> buttonIcons; // by item type, from 1
    Ref<Text> accessoryCategoryText;
    Ref<Object> cameraSettingsObj;
    std::vector<Ref<WorkshopCamera>> cameraSettings; // by item type
    std::vector<Ref<SoundSource>> customizeSounds;   // the same; any may be none
    Ref<SoundSource> ss_CustomizeDone, ss_ShowCustomize;

    std::map<ItemType, Ref<MVButton>> categoryButtons;
    ItemType currentAccessoryType = ItemType::NOTSET; // the categories are shown
    Preview preview;
    bool isWaiting = false;

    SCENE_FIELDS(carStats, itemList, categoryButtonTemplate, categoryButtonsObj, accessoryButtonsObj,
                 categoryContent, accessoryContent, bttn_Accept, bttn_Back, buttonIcons,
                 accessoryCategoryText, cameraSettingsObj, cameraSettings, customizeSounds, ss_CustomizeDone,
                 ss_ShowCustomize)
    SCENE_OPERATIONS(OnAcceptButton, OnBackButton)
};
