/*
 * Turns a reward into one framed icon, a button colour and a tooltip text. SetToReward picks a
 * single part to draw; the setter for that part resets the frame through Clear, colours the button
 * and hands a sprite to ShowPicture. Car and accessory pictures arrive through callbacks wrapped
 * by the picture member, which Clear drops. A tap then shows the tooltip or, for several parts,
 * opens a message with all of them, and meanwhile the viewer sits on a canvas of its own.
 */
#include "game/progression/toolbox/GenericRewardViewer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shop/ShopArt.h"
#include "game/ui/CanvasOrderHelper.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/items/ItemLook.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(GenericRewardViewer);

void GenericRewardViewer::SetToReward(const GenericReward& reward) {
    _thisButton->GetButtonHold().SetCheckForScroll(true);
    // Only the first part found is drawn, in the order car, toolbox, accessory, greens, tools. A
    // reward of greens and tools therefore shows the greens.
    if (!reward.unicarKey.empty())
        SetUnicarReward(reward.unicarKey);
    else if (reward.toolboxId)
        SetToolboxReward(*reward.toolboxId);
    else if (!reward.accessoryKey.empty())
        SetAccessoryReward(reward.accessoryKey);
    else if (reward.greens)
        SetGreensReward();
    else if (reward.tools)
        SetToolsReward();
    // Stored only now, because the setters above run Clear, which empties both the reward and the
    // tooltip text.
    _thisReward = Make<GenericReward>(reward);
    _toolboxTooltip = MVResources::GetRewardString(reward);
    // With several parts the plus shows and the button is left unpressed. A single part is held
    // down with the tooltip as its function, since the popup refuses fewer than two parts anyway.
    bool hasMore = reward.AmountOfRewards() > 1;
    _plusObj->SetActive(hasMore);
    if (hasMore)
        _thisButton->SetIsPressed(false);
    else
        HoldDown();
}

void GenericRewardViewer::HoldDown() {
    _thisButton->SetToPressedWithFunction([this] { Bttn_PressReward(); });
}

void GenericRewardViewer::Clear() {
    // A picture still on its way for the former reward must not land in the frame of the next one.
    picture.Drop();
    _thisReward = nullptr;
    _toolboxTooltip.clear();
    _plusObj->SetActive(false);
    _rewardImage->object->SetActive(false);
    _rewardQuestionMark->SetActive(false);
    // The accessory setter switches the frame and its mask off and enlarges them, so all of that
    // is put back here before another kind of reward is drawn.
    _rewardMask->SetEnabled(true);
    _rewardMask->SetColor(frameColor);
    _rewardMask->Get<Mask>()->SetEnabled(true);
    _rewardMask->object->GetRect().SetSize(frameSize);
    _rewardMask->object->GetRect().SetAnchoredPosition({0, 0});
}

void GenericRewardViewer::ShowPicture(const AssetPtr<Sprite>& sprite, Vec2 position,
                                      std::optional<Vec2> size) {
    _rewardImage->SetSprite(sprite);
    _rewardImage->object->SetActive(bool(sprite));
    _rewardImage->object->GetRect().SetAnchoredPosition(position);
    // The fallback is the current size of the mask, so a setter that resizes the mask has to do so
    // before its picture is shown: an accessory fills 110 by 110, a toolbox fills frameSize.
    _rewardImage->object->GetRect().SetSize(size.value_or(_rewardMask->object->GetRect().Size()));
}

void GenericRewardViewer::SetToUnknown() {
    // Clear leaves no tooltip text, so a press shows nothing. When SetToReward ends up here over
    // an accessory that was not found, it fills the text in afterwards.
    Clear();
    _thisButton->SetColor(MVManagers::instance->colorHandler->genericRewardGray);
    _rewardQuestionMark->SetActive(true);
    HoldDown();
}

void GenericRewardViewer::SetUnicarReward(const std::string& uniKey) {
    Clear();
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    _rewardMask->SetColor(colors.carBackgroundColor);
    _thisButton->SetColor(*colors.buttonColorWhite);
    CaptureCarImages::GetUnicarSprite(uniKey, picture.Only(this, [this](const AssetPtr<Sprite>& car) {
        ShowPicture(car, {0, 7}, Vec2(92));
    }));
}

void GenericRewardViewer::SetToolboxReward(int id) {
    Clear();
    // Toolbox ids lie one below the rarity whose colour they take: toolbox 2 gets the colour of
    // rarity 3.
    _thisButton->SetColor(ItemLook::RarityColor(id + 1));
    ShowPicture(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(id));
}

void GenericRewardViewer::SetAccessoryReward(const std::string& key) {
    auto* item = MVManagers::instance->mvPlayerinventory->GetAccessory(key);
    if (!item) return SetToUnknown();
    Clear();
    _thisButton->SetColor(ItemLook::RarityColor(item->Rareness()));
    // An accessory is shown without frame or clipping, and the larger rect set here is the size
    // ShowPicture falls back to.
    _rewardMask->SetEnabled(false);
    _rewardMask->Get<Mask>()->SetEnabled(false);
    _rewardMask->object->GetRect().SetSize({110, 110});
    item->GetSpriteIcon(picture.Only(this, [this](const AssetPtr<Sprite>& icon) { ShowPicture(icon); }));
}

void GenericRewardViewer::SetGreensReward() {
    Clear();
    _thisButton->SetColor(MVManagers::instance->colorHandler->greensGreenColor);
    ShowPicture(ShopArt::Get()->greensSprites.at(0), {0, 0}, Vec2(100));
}

void GenericRewardViewer::SetToolsReward() {
    Clear();
    _thisButton->SetColor(MVManagers::instance->colorHandler->toolsRedColor);
    ShowPicture(ShopArt::Get()->toolsSprites.at(2));
}

void GenericRewardViewer::Bttn_PressReward() {
    if (_toolboxTooltip.empty()) return;
    Object* parent = object->Parent();
    // The offset is half the parent's height but at least 50: a parent 160 high gives 80, one 70
    // high gives 50, and so does a missing parent or one without a rect.
    TooltipsHandler::ShowTooltip(_toolboxTooltip, *_rewardMask->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(std::max(50.0f, parent && parent->rect ? parent->rect->Size().y / 2 : 0))
        .StartBriefly();
}

void GenericRewardViewer::Bttn_OpenRewardPopup() {
    // Once the popup is open, further taps are ignored until its back function has reset _clicked.
    if (_clicked || !_thisReward || _thisReward->AmountOfRewards() < 2) return;
    _clicked = true;
    SetCanvasLayer(true);
    // Runs when the player goes back. The viewer stays raised for another 0.2 seconds and can be
    // opened again only after that. WhileAlive covers the case that the viewer is gone before the
    // message closes.
    auto onBack = [this] {
        Tweens::Call(this, 0.2f, [this] {
            _clicked = false;
            SetCanvasLayer(false);
        });
    };
    MVMessage::ShowMessage("", "")
        .SetShowMessageIcon(false)
        .SetToolboxContent(_thisReward->ToToolboxContent(), nullptr)
        .SetButtomCenterAnchor(true)
        .SetYOffset(170)
        .SetBackBttnIcon(MVSceneloader::BTTNBACK_ICON::BACK)
        .AddFunctionToBackBttn(WhileAlive(this, onBack))
        .EnqeueMVMessageInstance();
    TooltipsHandler::HideTooltips();
}

void GenericRewardViewer::SetCanvasLayer(bool set) {
    auto* canvas = Get<Canvas>();
    // An existing canvas is kept, so raising the viewer twice adds no second one.
    if (set && !canvas)
        object->Add<Canvas>().SetOrder(CanvasOrderHelper::GetSortingOrder(CanvasOrder::MESSAGE, 2));
    if (!set && canvas) canvas->Destroy();
}
