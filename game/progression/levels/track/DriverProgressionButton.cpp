#include "game/progression/levels/track/DriverProgressionButton.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/widgets/CarImage.h"
#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(DriverProgressionButton);

static bool IsPresent(const std::optional<int>& part) { return part.value_or(-1) != -1; }

DriverProgressionButton::ButtonType DriverProgressionButton::TypeOf(const TrackReward& reward) {
    if (IsPresent(reward.Greens)) return ButtonType::GREENS;
    if (IsPresent(reward.Slots)) return ButtonType::SLOTS;
    if (IsPresent(reward.ToolboxID)) return ButtonType::TOOLBOX;
    if (IsPresent(reward.Tools)) return ButtonType::TOOLS;
    if (MVManagers::instance->mvPlayerinventory->GetAccessory(reward.Item)) return ButtonType::ACCESSORY;
    if (!reward.Gameplay.empty()) return ButtonType::GAMEPLAY;
    return IsPresent(reward.Workshop) ? ButtonType::WORKSHOP : ButtonType::NOTSET;
}

// --- What it shows

void DriverProgressionButton::SetToReward(const TrackReward& reward) {
    switch (buttonType) {
    case ButtonType::GREENS:
        return SetToGreens(*reward.Greens);
    case ButtonType::TOOLS:
        return SetToTools(*reward.Tools);
    case ButtonType::SLOTS:
        return SetToGarageSlots(*reward.Slots);
    case ButtonType::TOOLBOX:
        return SetToToolbox(*reward.ToolboxID);
    case ButtonType::ACCESSORY:
        return SetToAccessory(reward.Item, 1);
    case ButtonType::WORKSHOP:
        return SetWorkshopLevel(*reward.Workshop);
    case ButtonType::GAMEPLAY:
        return SetGameplay(reward.Gameplay, Get3DLayout(reward.Gameplay));
    default:
        return SetToUnknown(reward);
    }
}

void DriverProgressionButton::SetTexts(const std::string& text) { _buttonText->SetText(text); }

static std::string Times(int amount) { return FillText("x{0}", amount); }

void DriverProgressionButton::SetToGreens(int amount) {
    SetTexts(Times(amount));
    SetTooltip(FillText(Localized("x_greens"), amount));
}

void DriverProgressionButton::SetToTools(int amount) {
    SetTexts(Times(amount));
    SetTooltip(FillText(Localized("x_tools"), amount));
}

void DriverProgressionButton::SetToGarageSlots(int amount) {
    SetTexts(Times(amount));
    SetTooltip(FillText(Localized("x_slots"), Times(amount)));
}

void DriverProgressionButton::SetToToolbox(int toolboxID) {
    _buttonImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(toolboxID));
    std::string name = MVResources::GetRessourcesIconAndAmount(MVResources::GetToolboxName(toolboxID),
                                                               SpriteIcons::toolboxesIcon, toolboxID);
    SetTexts(Times(1));
    SetTooltip(FillText(Localized("x_toolbox"), "x1 ", name));
}

void DriverProgressionButton::SetToAccessory(const std::string& key, int amount) {
    const BaseInventoryItem& item = *MVManagers::instance->mvPlayerinventory->GetAccessory(key);
    _buttonImage->SetEnabled(false);
    item.GetSpriteIcon(icon.Only(this, [this](const AssetPtr<Sprite>& sprite) {
        _buttonImage->SetSprite(sprite);
        _buttonImage->SetEnabled(bool(sprite));
    }));
    SetTexts(Times(amount));
    SetTooltip(item.GetTooltip(amount));
}

void DriverProgressionButton::SetToCarUnlock(const UniCar& uniCar, bool unlocked) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    _carLogoImage->SetSprite(cars.GetUnicarNameSprite(uniCar.Uni_key));
    _carLogoImage->SetNativeSize();
    Color ground = UniCar::GetUnicarBackgroundColor(uniCar.listIndex);
    _carImage->SetBackgroundColor(ground);
    _carImage->SetCarColor(unlocked ? Color() : Lerp(ground, Color(0, 0, 0), 0.35f));
    _carImage->SetCarMaterial(unlocked ? nullptr : MVManagers::instance->colorHandler->colorOverlayMaterial);
    CaptureCarImages::GetUnicarTexture(
        uniCar.Uni_key,
        icon.Only(this, [this](const AssetPtr<Texture>& picture) { _carImage->SetRawImage(picture); }));
}

void DriverProgressionButton::SetWorkshopLevel(int level) {
    _buttonImage->SetSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, true));
    SetTexts(std::to_string(level));
    SetTooltip(MVCarHandler::ExplainWorkshopLevel(level));
}

const Template* DriverProgressionButton::Get3DLayout(const std::string& layoutName) const {
    for (auto& layout : specialBttnLayouts)
        if (layout->name.ends_with("/" + layoutName)) return &*layout;
    return nullptr;
}

void DriverProgressionButton::SetGameplay(const std::string& gameplay, const Template* layout) {
    std::string name = LocalizationManager::GetLozalizedString("", gameplay, gameplay);
    SetTexts(FillText(Localized("unlock_x"), name));
    SetTooltip(LocalizationManager::GetLozalizedString("", "unlock_" + gameplay,
                                                       FillText(Localized("unlock_not_available"), name)));
    if (layout) return ShowStage(*layout);
    _rawImage->SetEnabled(false);
}

void DriverProgressionButton::ShowStage(const Template& layout) {
    _obj3DLayout = &layout.Instantiate();
    auto& stage = *_obj3DLayout->Get<RaceGroupLayout3DElement>();
    const Color& ground = _buttonTopBackgroundImage->GetColor();
    stage.SetBackgroundColor(ground, Lerp(ground, Color(0, 0, 0), 0.25f));
    stage.InstantiateCars();
    _rawImage->SetTexture(stage.CreateRenderTexture(500, 380, 1).Shared());
}

void DriverProgressionButton::SetToUnknown(const TrackReward& reward) {
    SetTooltip(IsPresent(reward.Xp) ? MVResources::GetRessourcesAmountAndIcon(*reward.Xp, SpriteIcons::xpIcon)
                                    : "?");
    SetTexts(tooltip);
}

void DriverProgressionButton::OnDestroyed() {
    if (_obj3DLayout) _obj3DLayout->Destroy();
}

// --- How it answers

void DriverProgressionButton::SetNormal() {
    SetState(RewardState::NOTCOLLECTED, *MVManagers::instance->colorHandler->buttonColorWhite);
}

void DriverProgressionButton::SetReadyToCollect() {
    SetState(RewardState::READYTOCOLLECT, *MVManagers::instance->colorHandler->buttonColorHighlight);
}

void DriverProgressionButton::SetCollected() {
    SetState(RewardState::COLLECTED, *MVManagers::instance->colorHandler->buttonColorBlue);
}

void DriverProgressionButton::SetState(RewardState newState, const ButtonColor& color) {
    if (std::exchange(state, newState) == newState) return;
    HoldDown();
    _thisButton->SetColor(color);
    checkMark->SetActive(state == RewardState::COLLECTED);
    SetGrayedOut(state == RewardState::NOTCOLLECTED);
}

void DriverProgressionButton::HoldDown() {
    Tweens::Cancel(*object);
    GetTransform().SetLocalScale(1);
    _isPopped = false;
    halo->SetActive(false);
    _thisButton->DisableHighlight();
    _thisButton->SetToPressedWithFunction([this] { ShowTooltip(); });
}

void DriverProgressionButton::SetGrayedOut(bool set) {
    AssetPtr<Material> material = set ? MVManagers::instance->colorHandler->grayScaleMaterial : nullptr;
    _buttonImage->SetMaterial(material);
    if (_carLogoImage) _carLogoImage->SetMaterial(material);
    if (_rawImage) _rawImage->SetMaterial(material);
    if (_buttonTopBackgroundImage) _buttonTopBackgroundImage->SetMaterial(material);
}

bool DriverProgressionButton::PopOutReadyToCollect(float wait) {
    if (state != RewardState::READYTOCOLLECT) return false;
    if (std::exchange(_isPopped, true)) return true;
    Tweens::Scale(*object, Vec3(0.9f, 1.1f, 1.1f), 0.15f)
        .Delay(wait)
        .With(Ease::QuadIn)
        .OnStart([this] {
            halo->SetActive(true);
            _thisButton->SetHighlightColor();
            _thisButton->SetIsPressed(false);
            MVSoundManager::Play(&MVSoundManager::ss_Pop);
        })
        .OnComplete([this] { Tweens::Scale(*object, 1, 0.1f).With(Ease::QuadOut); });
    return true;
}

void DriverProgressionButton::OnPool() {
    Tweens::CancelAll(*object);
    icon.Drop();
    state.reset();
    onPress = nullptr;
}

void DriverProgressionButton::Bttn_Claim() {
    MVSoundManager::Play(&MVSoundManager::ss_ButtomClick);
    if (onPress) onPress();
}

void DriverProgressionButton::ShowTooltip() {
    TooltipsHandler::ShowTooltip(tooltip, *object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(object->GetRect().Size().y / 2 + 5)
        .StartBriefly();
}
