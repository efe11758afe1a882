#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Template.h"
#include "game/data/ToolboxContentAmount.h"

class Image;
class LevelCircle;
class Text;
class ToolboxContentElement;
class ToolboxContentList;
class ToolboxSubContent;
struct Car;

// The panel for what a toolbox, bundle or reward holds: a title, and a strip of tiles for each kind of
// things.
class ToolboxContent : public Component {
public:
    // What is drawn at random. They answer how many strips are shown.
    int SetToToolbox(const ToolboxContentAmount& content, const std::string& contentName);
    // That, and all that is given outright.
    int SetToLootContent(const ToolboxContentAmount& content, const std::string& name);
    // The same, under a copy of the bundle's card.
    void SetToBundle(const ToolboxContentAmount& content, const Object* shopBundlePrefab);
    // Adds the items that the car wears.
    void SetToCar(const Car& car);
    void ClearSpawnedObjects();
    // Tiles in the order in which they were made; none beyond the last.
    Object* GetSpawnedObject(int childID) const;

    void SetRewardBackgroundColors(const Color& color);
    void SetHeadHeight(float height);
    // The ground behind the buttons of a message.
    void SetButtonBackgroundObj(bool set);

    // While the panel of a cabinet lies over this one.
    void SetSubContentOverlay(bool set);
    void SetBackgroundBttns(bool set);
    void SetAllMasks(bool set);
    // For that second panel. The arrow stands so far from the middle.
    void SetAsSubContent();
    void SetArrow(float x);
    void HideToolboxContent();

    void Bttn_HideCurrentSubContent();
    void Bttn_OverlayHit() { Bttn_HideCurrentSubContent(); }
    void Bttn_ClickParts();

private:
    using RandomFill = void (ToolboxContentElement::*)(int, const std::string&, int);

    void ShowTexts(const std::string& title, const std::string& extraText);
    void ShowRanges(const ToolboxContentAmount& content);
    void ShowRandom(const ToolboxContentAmount::RaritySlots& slots, ToolboxContentList& strip,
                    const Template& tile, RandomFill fill);
    void AddLoot(const ToolboxContentAmount& content);
    void AddAccessories(const std::vector<std::string>& keys, const std::string& amount);
    void AddCars(const ToolboxContentAmount& content);
    void AddParts(const ToolboxContentAmount& content);
    ToolboxContentElement& AddTile(const Template& tile, ToolboxContentList& strip);
    // Each strip a little after the one before; an empty one stays hidden.
    void Reveal(ToolboxContentList& strip, int count, int tileCount);
    float NextDelay();
    void ShowLevelCircle(const std::string& uniKey, int amount);
    void ShowContentTop(const Object& card);

    Ref<Text> _toolboxNameTMP; // its parent is the head
    Ref<Text> _contentExtraTMP, _greensTMP, _toolsTMP;
    Ref<Object> _greensObj, _toolsObj, _greensAndToolsObj, _subContentOverlay, _arrowRT;
    Ref<Object> _buttonBackgroundObj; // optional
    std::vector<Ref<Object>> _backgroundBttns;
    std::vector<Ref<Image>> _rewardBackgroundImages;
    Ref<ToolboxContentList> _partsList, _accessoriesList, _fixedCarsList, _fixedPartsList, _fixedLootList;
    AssetPtr<Template> _partsPrefab, _accessoriesPrefab, _toolcabinetsPrefab, _toolboxPrefab,
        _fixedGreensPrefab, _fixedToolsPrefab, _fixedXPPrefab, _fixedAccessoryPrefab, _fixedPartsPrefab,
        _fixedUnicarPrefab, _workshopPrefab;
    Ref<LevelCircle> _levelCircle;
    Ref<ToolboxSubContent> subContent;

    std::vector<Ref<Object>> _spawnedObjects;
    std::vector<Ref<Object>> _contentTop; // a bundle's card, and the parts that were taken off it
    std::string _currentUnicar;           // of the ring
    int stripsShown = 0;

    SCENE_FIELDS(_toolboxNameTMP, _contentExtraTMP, _greensTMP, _toolsTMP, _greensObj, _toolsObj,
                 _greensAndToolsObj, _subContentOverlay, _arrowRT, _buttonBackgroundObj, _backgroundBttns,
                 _rewardBackgroundImages, _partsList, _accessoriesList, _fixedCarsList, _fixedPartsList,
                 _fixedLootList, _partsPrefab, _accessoriesPrefab, _toolcabinetsPrefab, _toolboxPrefab,
                 _fixedGreensPrefab, _fixedToolsPrefab, _fixedXPPrefab, _fixedAccessoryPrefab,
                 _fixedPartsPrefab, _fixedUnicarPrefab, _workshopPrefab, _levelCircle, subContent)
    SCENE_OPERATIONS(Bttn_HideCurrentSubContent, Bttn_OverlayHit, Bttn_ClickParts)
};
