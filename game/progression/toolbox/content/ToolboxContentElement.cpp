#include "game/progression/toolbox/content/ToolboxContentElement.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/progression/toolbox/AmountPop.h"
#include "game/ui/MVResources.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/items/ItemLook.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(ToolboxContentElement);

void ToolboxContentElement::SetToUnknownParts(int rarity, const std::string& amount, int maxAmount) {
    SetToUnknown("x_parts_for", rarity, amount, maxAmount);
}

void ToolboxContentElement::SetToUnknownAccessory(int rarity, const std::string& amount, int maxAmount) {
    SetToUnknown("new_random_accessory", rarity, amount, maxAmount);
}

void ToolboxContentElement::SetToUnknown(const std::string& key, int rarity, const std::string& amount,
                                         int maxAmount) {
    SetAmount(amount);
    SetRarity(rarity);
    toolTipString =
        FillText(Localized(key), amount, Localized(maxAmount < 2 ? "random_singular" : "random_pluralis"),
                 ItemLook::RarityName(rarity, true));
}

void ToolboxContentElement::SetToolbox(int id) {
    SetRarity(id + 1);
    _accessoryImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(id));
    toolTipString = FillText(Localized("x_toolbox"), "x1 ",
                             MVResources::GetRessourcesIconAndAmount(MVResources::GetToolboxName(id),
                                                                     SpriteIcons::toolboxesIcon, id));
}

void ToolboxContentElement::SetToolcabinet(int id) {
    SetRarity(id + 1);
    _accessoryImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolcabinetprite(id));
}

void ToolboxContentElement::SetToRessource(RessourcesIcons kind, int amount) {
    SetAmount(std::to_string(amount));
    bool isXP = kind == RessourcesIcons::PROFILE;
    std::string key = isXP ? "xp" : Culture::Invariant().ToLower(NameOf(kind));
    if (!isXP) SetName(ExtensionMethods::Capitalize(Localized(key)));
    if (isXP || kind == RessourcesIcons::GREENS || kind == RessourcesIcons::TOOLS)
        toolTipString = FillText(Localized("x_" + key), amount);
}

void ToolboxContentElement::SetAccessory(const BaseInventoryItem& item) {
    SetRarity(item.Rareness());
    SetName(ItemLook::NameOf(item));
    item.GetSpriteIcon(WhileAlive(_accessoryImage.Get(), &Image::SetSprite));
    toolTipString = item.GetTooltip(1);
}

void ToolboxContentElement::SetToSpeceficCar(const Ptr<Car>& car) {
    Ptr<UniCar> type = car->carData->unicar();
    Color silhouette = Lerp(UniCar::GetUnicarBackgroundColor(type->listIndex), Color(0, 0, 0), 0.35f);
    if (_carImageRaw)
        CaptureCarImages::GetCarTexture(car, ItemLook::CarPicture(*_carImageRaw, type->Uni_key, silhouette));
    SetCarName(type->Uni_key);
    if (_carStats) _carStats->SetToCar(car, false);
    if (_carLevelCircle) _carLevelCircle->SetToCar(car, false);
    SetCarTooltip(type->Uni_key);
}

void ToolboxContentElement::SetToUnicarPart(const std::string& uniKey, int amount, bool setColor) {
    SetAmount(std::to_string(amount));
    const MVManagers& hub = *MVManagers::instance;
    if (!hub.mvUnicarManager->HasUnicar(uniKey)) return;
    Ptr<UniCar> type = hub.mvUnicarManager->GetUnicarByKey(uniKey);
    if (setColor) SetRarity(type->Rarity - 1);
    if (_carImageRaw) ItemLook::ShowCarType(*_carImageRaw, uniKey);
    SetCarName(uniKey);
    toolTipString = type->GetTooltipPartsAmount(amount);
}

void ToolboxContentElement::SetCarName(const std::string& uniKey) {
    if (!_carNameAndTag) return;
    _carNameAndTag->SetToUnicar(uniKey);
    _carNameAndTag->SetFitInParent();
}

void ToolboxContentElement::SetCarTooltip(const std::string& uniKey) {
    Ptr<UniCar> type = MVManagers::instance->mvUnicarManager->GetUnicarByKey(uniKey);
    toolTipString =
        FillText(Localized("x_cars"), "x1", type->GetName(), ItemLook::RarityName(type->Rarity - 1, true));
}

void ToolboxContentElement::SetTexts(const std::string& text) {
    for (auto& label : _buttonTexts) label->SetText(text);
}

void ToolboxContentElement::SetName(const std::string& name) {
    if (_rarityText) _rarityText->SetText(name);
}

void ToolboxContentElement::SetRarity(int index) {
    SetName(ItemLook::RarityName(index));
    for (auto& image : _contentImages)
        image->SetColor(ItemLook::RarityColor(index).WithAlpha(image->GetColor().a));
}

void ToolboxContentElement::DisableText() {
    if (_textArea) _textArea->GetRect().SetBottomInset(4);
    if (_rarityText) _rarityText->object->SetActive(false);
    if (_carNameAndTag) _carNameAndTag->object->SetActive(false);
}

void ToolboxContentElement::HideOutsizeMask(bool set) {
    if (_outSizeMaskObj) _outSizeMaskObj->SetActive(set);
}

void ToolboxContentElement::SetAmountOverTime(int from, int to, float seconds) {
    auto show = [this](float amount) { SetAmount(std::to_string(int(amount))); };
    Tweens::Value(this, float(from), float(to), seconds, show)
        .With(Ease::QuadInOut)
        .Unscaled()
        .OnComplete([this] { PopAmounts(); });
}

void ToolboxContentElement::PopAmounts() { PopFirstAmount(_buttonTexts); }

void ToolboxContentElement::Bttn_ShowTooltip() {
    if (toolTipString.empty()) return;
    TooltipsHandler::ShowTooltip(toolTipString, *object)
        .SetAnchor(hasTilesAbove ? ToolTipAnchor::BUTTOM : ToolTipAnchor::TOP)
        .SetOffset(70)
        .StartBriefly();
}

void ToolboxContentElement::OnUpdate() {
    if (!_outSizeMaskObj) return;
    float x = _outSizeMaskObj->transform.Position().x / float(Screen::Width()) *
              MVscreenresolutionHelper::CanvasWidth;
    bool isInBand = popValueXl <= x && x <= popValueXr;
    if (isInBand == std::exchange(_showingOutsizeObj, isInBand)) return;
    Tweens::Cancel(*_outSizeMaskObj);
    Tweens::Scale(*_outSizeMaskObj, isInBand ? 1.0f : 0.0f, 0.1f)
        .With(isInBand ? Ease::QuadOut : Ease::QuadIn);
}
