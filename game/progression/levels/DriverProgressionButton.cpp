#include "game/progression/levels/DriverProgressionButton.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonColor.h"
#include "game/ui/buttons/MVButton.h"
#include "game/visuals/ColorHandler.h"
#include "game/visuals/items/BaseInventoryItem.h"
#include "game/visuals/stages/RaceGroupLayout3DElement.h"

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

void DriverProgressionButton::SetToReward(const TrackReward& reward, std::function<void()> claim) {
    onPress = std::move(claim);
    switch (buttonType) {
    case ButtonType::GREENS:
        return SetToAmount(*reward.Greens, FillText(Localized("x_greens"), *reward.Greens));
    case ButtonType::TOOLS:
        return SetToAmount(*reward.Tools, FillText(Localized("x_tools"), *reward.Tools));
    case ButtonType::SLOTS:
        return SetToAmount(*reward.Slots, FillText(Localized("x_slots"), FillText("x{0}", *reward.Slots)));
    case ButtonType::TOOLBOX:
        return SetToToolbox(*reward.ToolboxID);
    case ButtonType::ACCESSORY:
        return SetToAccessory(reward.Item);
    case ButtonType::WORKSHOP:
        return SetWorkshopLevel(*reward.Workshop);
    case ButtonType::GAMEPLAY:
        return SetGameplay(reward.Gameplay);
    default:
        return SetToUnknown(reward);
    }
}

void DriverProgressionButton::SetToAmount(int amount, const std::string& text) {
    _buttonText->SetText(FillText("x{0}", amount));
    tooltip = text;
}

void DriverProgressionButton::SetToToolbox(int toolboxID) {
    _buttonImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(toolboxID));
    std::string name = MVResources::GetRessourcesIconAndAmount(MVResources::GetToolboxName(toolboxID),
                                                               SpriteIcons::toolboxesIcon, toolboxID);
    SetToAmount(1, FillText(Localized("x_toolbox"), "x1 ", name));
}

void DriverProgressionButton::SetToAccessory(const std::string& key) {
    const BaseInventoryItem& item = *MVManagers::instance->mvPlayerinventory->GetAccessory(key);
    _buttonImage->SetEnabled(false);
    item.GetSpriteIcon(icon.Only(this, [this](const AssetPtr<Sprite>& sprite) {
        _buttonImage->SetSprite(sprite);
        _buttonImage->SetEnabled(bool(sprite));
    }));
    SetToAmount(1, item.GetTooltip(1));
}

void DriverProgressionButton::SetWorkshopLevel(int level) {
    _buttonImage->SetSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, true));
    _buttonText->SetText(std::to_string(level));
    std::string sign = MVCarHandler::GetWorkshopLevelString(level);
    tooltip = FillText(Localized("unlock_workshop"),
                       "<sprite=9><space=-1em>" + Localized("workshop") + " " + sign, sign);
}

void DriverProgressionButton::SetGameplay(const std::string& gameplay) {
    std::string name = LocalizationManager::GetLozalizedString("", gameplay, gameplay);
    _buttonText->SetText(FillText(Localized("unlock_x"), name));
    tooltip = LocalizationManager::GetLozalizedString("", "unlock_" + gameplay,
                                                      FillText(Localized("unlock_not_available"), name));
    for (auto& layout : specialBttnLayouts)
        if (layout->name.ends_with("/" + gameplay)) return ShowStage(*layout);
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
    tooltip =
        IsPresent(reward.Xp) ? MVResources::GetRessourcesAmountAndIcon(*reward.Xp, SpriteIcons::xpIcon) : "?";
    _buttonText->SetText(tooltip);
}

void DriverProgressionButton::OnDestroyed() {
    if (_obj3DLayout) _obj3DLayout->Destroy();
}

// --- How it answers

void DriverProgressionButton::SetState(RewardState newState) {
    if (std::exchange(state, newState) == newState) return;
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    HoldDown();
    _thisButton->SetColor(state == RewardState::COLLECTED        ? *colors.buttonColorBlue
                          : state == RewardState::READYTOCOLLECT ? *colors.buttonColorHighlight
                                                                 : *colors.buttonColorWhite);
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
        .SetFollowTargetPosition(true, true)
        .SetAutodisable(3)
        .Start();
}
