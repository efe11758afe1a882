/*
 * Fills a panel with strips of tiles for what a toolbox may bring or a reward does bring.
 * SetToToolbox empties the panel, then shows texts, ranges and random slots; SetToLootContent runs
 * it first and adds fixed loot, cars and parts, and SetToBundle puts a shop card on top of that.
 * Tiles made by AddTile are kept in _spawnedObjects, on which counting, masking and clearing rely.
 * The counter stripsShown staggers the strips as they appear and is returned to the caller.
 */
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/progression/toolbox/content/ToolboxContentElement.h"
#include "game/progression/toolbox/content/ToolboxContentList.h"
#include "game/progression/toolbox/content/ToolboxSubContent.h"
#include "game/shop/buttons/ShopButtonBundle.h"
#include "game/ui/MVResources.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(ToolboxContent);

// A missing range counts as 0, just like one that can bring nothing.
static int MostOf(const std::optional<MinMax>& range) { return range ? range->max : 0; }

int ToolboxContent::SetToToolbox(const ToolboxContentAmount& content, const std::string& contentName) {
    // Has to come first: it also sets stripsShown back to 0, from which the delays of the new
    // strips are reckoned.
    ClearSpawnedObjects();
    ShowTexts(contentName.empty() ? content.toolboxName : contentName, content.extraText);
    ShowRanges(content);
    ShowRandom(content.parts, *_partsList, *_partsPrefab, &ToolboxContentElement::SetToUnknownParts);
    ShowRandom(content.accessories, *_accessoriesList, *_accessoriesPrefab,
               &ToolboxContentElement::SetToUnknownAccessory);
    return stripsShown;
}

void ToolboxContent::ShowTexts(const std::string& title, const std::string& extraText) {
    _toolboxNameTMP->SetText(title);
    // The parent is switched with its text, so an empty title takes its whole box away.
    _toolboxNameTMP->object->Parent()->SetActive(!title.empty());
    _contentExtraTMP->SetText(extraText);
    _contentExtraTMP->object->Parent()->SetActive(!extraText.empty());
}

void ToolboxContent::ShowRanges(const ToolboxContentAmount& content) {
    // The greens and tools of a reward are fixed amounts, which AddLoot shows as tiles, so the
    // ranges stay hidden for it.
    bool hasRanges = content.contentType != ToolboxContentType::REWARD;
    _greensObj->SetActive(hasRanges && MostOf(content.greens) > 0);
    _toolsObj->SetActive(hasRanges && MostOf(content.tools) > 0);
    // Read after both rows have been set, as their holder is needed when either of them shows.
    _greensAndToolsObj->SetActive(_greensObj->IsActive() || _toolsObj->IsActive());
    if (content.greens) _greensTMP->SetText(content.greens->AmountString());
    if (content.tools) _toolsTMP->SetText(content.tools->AmountString());
}

// One loop serves parts and accessories; the member function passed as fill decides how a tile
// presents its slot.
void ToolboxContent::ShowRandom(const ToolboxContentAmount::RaritySlots& slots, ToolboxContentList& strip,
                                const Template& tile, RandomFill fill) {
    int tiles = 0;
    // Runs backwards, so the tile of the last slot comes first. Empty slots get no tile and are
    // not counted.
    for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot) {
        if (!*slot) continue;
        const MinMax& range = **slot;
        (AddTile(tile, strip).*fill)(range.rarity, range.AmountString(), range.max);
        ++tiles;
    }
    MinMax total = ToolboxContentAmount::ListAmount(slots);
    // A total of 3 to 3 reads x3, while 3 to 5 reads min. x3.
    strip.AmountTMP().SetText(FillText(total.min == total.max ? "x{0}" : "min. x{0}", total.min));
    // Without tiles NextDelay is not called, so an empty strip costs the following ones no time.
    if (tiles > 0) strip.Reveal(tiles, NextDelay()).Unscaled();
}

int ToolboxContent::SetToLootContent(const ToolboxContentAmount& content, const std::string& name) {
    SetToToolbox(content, name);
    // The list may already hold random tiles, so the loot is counted as a difference: 4 before and
    // 7 after make 3.
    size_t before = _spawnedObjects.size();
    AddLoot(content);
    int loot = int(_spawnedObjects.size() - before);
    AddCars(content);
    AddParts(content);
    // However many slots there are, they share one tile that carries the number. It is made after
    // the difference was taken, so it has to be added to the count by hand.
    if (content.workshopSlots >= 1) {
        ToolboxContentElement& tile = AddTile(*_workshopPrefab, *_fixedLootList);
        tile.SetAmount(std::to_string(content.workshopSlots));
        tile.toolTipString = FillText(Localized("x_slots"), "x" + std::to_string(content.workshopSlots));
        ++loot;
    }
    // The loot strip takes its delay after cars and parts, so it appears behind them.
    Reveal(*_fixedLootList, loot, loot);
    if (content.showLevelCircle && content.fixesUnicars.size() == 1) { // the parts count towards building it
        // This stores the key in _currentUnicar, which the next line reads, and makes the ring
        // visible. The values it puts there for a shop car are then replaced by those of the
        // player's car type.
        ShowLevelCircle(content.fixesUnicars[0], 0);
        _levelCircle->SetToUnicar(*MVManagers::instance->mvUnicarManager->GetUnicarByKey(_currentUnicar));
    }
    return stripsShown;
}

void ToolboxContent::AddLoot(const ToolboxContentAmount& content) {
    for (int id : content.toolcabinets) {
        ToolboxContentElement& tile = AddTile(*_toolcabinetsPrefab, *_fixedLootList);
        tile.SetToolcabinet(id);
        // The callback holds a reference to the tile, which stays in the list until
        // ClearSpawnedObjects destroys it.
        tile.contentBttn->OnAnimateUpCompleted.Replace([this, id, &tile] {
            subContent->ShowSubToolcabinet(id, *tile.object);
            TooltipsHandler::HideTooltips();
        });
    }
    for (int id : content.toolboxes) AddTile(*_toolboxPrefab, *_fixedLootList).SetToolbox(id);
    if (content.contentType == ToolboxContentType::REWARD) {
        // Amounts of zero or less get no tile, and thanks to MostOf a missing range falls under
        // that too.
        auto add = [this](const Template& tile, RessourcesIcons kind, int amount) {
            if (amount > 0) AddTile(tile, *_fixedLootList).SetToRessource(kind, amount);
        };
        add(*_fixedGreensPrefab, RessourcesIcons::GREENS, MostOf(content.greens));
        add(*_fixedToolsPrefab, RessourcesIcons::TOOLS, MostOf(content.tools));
        add(*_fixedXPPrefab, RessourcesIcons::PROFILE, MostOf(content.xp));
    }
    AddAccessories(content.fixedAccessory, "x1");
}

void ToolboxContent::AddAccessories(const std::vector<std::string>& keys, const std::string& amount) {
    for (const BaseInventoryItem* item : ItemLook::RarestFirst(keys)) {
        ToolboxContentElement& tile = AddTile(*_fixedAccessoryPrefab, *_fixedLootList);
        tile.SetAccessory(*item);
        tile.SetTexts(amount);
    }
}

// A reward names only the type of its car. The steady id lets one thumbnail serve for all of its kind.
static Ptr<Car> CarToShow(BaseCarData record) {
    // A top speed that is missing or -1 marks a record that names only the type. Only such a
    // record is completed and given an id; a full one keeps its own.
    if (record.MaxSpeed.value_or(-1) == -1) {
        Car::CompleteBaseCarData(record);
        record.upgrade_2->parts_cost = LevelCircle::FirstCost;
        // Built from type and colour alone, so two rewards with the same car in the same colour
        // get the same id.
        record.SetGsID("reward" + record.unicar()->Uni_key +
                       std::to_string(std::hash<std::string>()(record.color)));
    }
    return Car::GetCarFromBaseCarData(record);
}

void ToolboxContent::AddCars(const ToolboxContentAmount& content) {
    for (auto& car : content.specificUnicars)
        AddTile(*_fixedUnicarPrefab, *_fixedCarsList).SetToSpeceficCar(CarToShow(*car));
    int count = int(content.specificUnicars.size());
    // Two cars read x2 but are revealed at the width of six tiles.
    Reveal(*_fixedCarsList, count, 3 * count); // a car is as wide as three tiles
}

void ToolboxContent::AddParts(const ToolboxContentAmount& content) {
    int sum = 0, types = int(content.fixedParts.size());
    for (auto& [uniKey, amount] : content.fixedParts) {
        AddTile(*_fixedPartsPrefab, *_fixedPartsList).SetToUnicarPart(uniKey, amount, true);
        sum += amount;
        // The ring can stand for one car type only, so it stays away when there are several, and
        // in bundles.
        if (types == 1 && content.contentType != ToolboxContentType::BUNDLE) ShowLevelCircle(uniKey, amount);
    }
    // The label gives the sum of the parts, the width follows the number of types: 10 of one and 5
    // of another read x15 over two tiles.
    Reveal(*_fixedPartsList, sum, types);
}

void ToolboxContent::ShowLevelCircle(const std::string& uniKey, int amount) {
    // Remembered for Bttn_ClickParts, which names this car when the ring is pressed.
    _currentUnicar = uniKey;
    _levelCircle->SetToShopCar(uniKey, amount, true);
    _levelCircle->object->SetActive(true);
}

void ToolboxContent::SetToCar(const Car& car) {
    // Nothing is cleared here, so the accessories are added to what the panel holds and only the
    // new tiles are counted.
    size_t before = _spawnedObjects.size();
    AddAccessories(car.carData->accessories, "");
    int count = int(_spawnedObjects.size() - before);
    Reveal(*_fixedLootList, count, count);
}

ToolboxContentElement& ToolboxContent::AddTile(const Template& tile, ToolboxContentList& strip) {
    // The prefab must carry a ToolboxContentElement, which is returned by reference. That
    // reference outlasts growth of the list, which holds only handles, and ends when the tile is
    // destroyed.
    _spawnedObjects.emplace_back(&tile.Instantiate(&strip.ContentParent()));
    return *_spawnedObjects.back()->Get<ToolboxContentElement>();
}

void ToolboxContent::Reveal(ToolboxContentList& strip, int count, int tileCount) {
    // Returning before NextDelay keeps an empty strip from using up a turn in the sequence.
    if (tileCount == 0) return;
    strip.AmountTMP().SetText(FillText("x{0}", count));
    strip.Reveal(tileCount, NextDelay()).Unscaled();
}

float ToolboxContent::NextDelay() {
    constexpr float baseWait = 0.05f, popWait = 0.15f;
    // The first strip waits 0.05 seconds, the second 0.2 and the third 0.35. The same step counts
    // the strip for the value that SetToToolbox and SetToLootContent return.
    return baseWait + popWait * float(stripsShown++);
}

void ToolboxContent::SetToBundle(const ToolboxContentAmount& content, const Object* shopBundlePrefab) {
    SetToLootContent(content, Localized("bundle_content"));
    // Must follow the filling, which clears away any earlier top and settles the panel's height
    // that ShowContentTop measures.
    if (shopBundlePrefab) ShowContentTop(*shopBundlePrefab);
}

void ToolboxContent::ShowContentTop(const Object& card) {
    auto& top = *card.Copy(object).Get<ShopButtonBundle>();
    top.SetAsContentTop();
    _contentTop.emplace_back(top.object);
    // Lifts a part out of the card and hangs it on the panel itself, pinned to one corner and
    // ignored by the layout. It needs its own entry in _contentTop, since destroying the card no
    // longer takes it along.
    auto takeOver = [this](Object& part, Vec2 corner, Vec2 position) {
        _contentTop.emplace_back(&part);
        part.Add<LayoutElement>().SetIgnored(true);
        part.SetParent(object, false);
        part.GetRect().SetAnchors(corner, corner);
        part.GetRect().SetAnchoredPosition(position);
    };
    if (Object* badge = top.GetValueX()) {
        takeOver(*badge, {0, 1}, {-5, 56}); // above the way back
        badge->SetSiblingIndex(1);
    }
    // The picture's x is read before takeOver changes its parent and anchors, so it keeps that
    // value while y becomes -40.
    if (Object* picture = top.GetForegroundObj())
        takeOver(*picture, {1, 1}, {picture->GetRect().AnchoredPosition().x, -40});

    // On a low screen only the card's upper part stands out, and where that would be a scrap, nothing.
    Layout::Rebuild(*object->Parent());
    // These sizes are right only after the rebuild above, which takes in the new tiles and the
    // card.
    const RectTransform& message = object->Parent()->GetRect();
    RectTransform& place = top.object->GetRect();
    float edge =
        message.Size().y + message.AnchoredPosition().y + place.Size().y + place.AnchoredPosition().y;
    // On a screen 1000 high the edge may reach 920. An edge at 950 is 30 too high, and a card of
    // 200 shrinks to 170. At 980 the excess of 60 is more than a quarter of the card, so the top
    // goes altogether, with its badge and picture.
    float excess = std::max(0.0f, edge - (MVscreenresolutionHelper::LocalScreenHeight() - 80));
    if (excess > place.Size().y / 4) return DestroyAll(_contentTop);
    place.SetHeight(place.Size().y - excess);
}

void ToolboxContent::ClearSpawnedObjects() {
    HideToolboxContent();
    DestroyAll(_spawnedObjects);
    for (auto& strip : {_partsList, _accessoriesList, _fixedCarsList, _fixedPartsList, _fixedLootList})
        strip->Hide();
    stripsShown = 0;
    // Hidden until ShowLevelCircle is called for the next content.
    _levelCircle->object->SetActive(false);
}

void ToolboxContent::HideToolboxContent() {
    // Closes the sub panel and removes the top but leaves the tiles, so it can be used without
    // emptying the panel.
    subContent->Discard();
    DestroyAll(_contentTop);
}

Object* ToolboxContent::GetSpawnedObject(int childID) const {
    // A negative index turns into a huge number in the cast and fails the same test as one past
    // the end; both give null. The order is that of creation, across all strips.
    return size_t(childID) < _spawnedObjects.size() ? _spawnedObjects[size_t(childID)].Get() : nullptr;
}

void ToolboxContent::SetRewardBackgroundColors(const Color& color) {
    // Each image keeps its own transparency and takes over only the colour.
    for (auto& image : _rewardBackgroundImages) image->SetColor(color.WithAlpha(image->GetColor().a));
}

void ToolboxContent::SetHeadHeight(float height) {
    _toolboxNameTMP->object->Parent()->GetRect().SetHeight(height);
}

void ToolboxContent::SetButtonBackgroundObj(bool set) {
    if (_buttonBackgroundObj) _buttonBackgroundObj->SetActive(set);
}

void ToolboxContent::SetSubContentOverlay(bool set) { _subContentOverlay->SetActive(set); }

void ToolboxContent::SetBackgroundBttns(bool set) {
    for (auto& button : _backgroundBttns) button->SetActive(set);
    // The fixed strips can scroll only while the background buttons are off; the two random strips
    // are not touched.
    for (auto& strip : {_fixedLootList, _fixedPartsList, _fixedCarsList})
        strip->ScrollRect().SetEnabled(!set);
}

void ToolboxContent::SetAllMasks(bool set) {
    // Reaches only the tiles that exist now, so it has to be called again after the panel is
    // refilled.
    for (auto& tile : _spawnedObjects) tile->Get<ToolboxContentElement>()->HideOutsizeMask(set);
}

void ToolboxContent::SetAsSubContent() {
    RectTransform& place = object->GetRect();
    // With the pivot in the middle of the lower edge, the panel extends upwards from its position.
    place.SetPivot({0.5f, 0});
    place.Set({0.5f, 0}, {0.5f, 0}, {0, 180}, {630, 420});
    SetHeadHeight(96);
}

void ToolboxContent::SetArrow(float x) {
    _arrowRT->SetActive(true);
    _arrowRT->GetRect().SetAnchoredPosition({x, 0});
}

void ToolboxContent::Bttn_HideCurrentSubContent() { subContent->Close(); }

void ToolboxContent::Bttn_ClickParts() {
    // Relies on ShowLevelCircle, which stores the key at the moment it makes the ring visible.
    std::string name = MVManagers::instance->mvUnicarManager->GetUnicarByKey(_currentUnicar)->GetName();
    TooltipsHandler::ShowTooltip(FillText(Localized("your_x_parts"), name), *_levelCircle->object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(105)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}
