#include "game/progression/toolbox/opening/ToolboxSummary.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/CarData.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/progression/toolbox/content/ToolboxContentElement.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/resources/RessourceFlights.h"
#include <algorithm>

REGISTER_COMPONENT(ToolboxSummary);

static constexpr float CountTime = 0.75f;

void ToolboxSummary::CreateSummery(const Ptr<Toolbox>& shown, const std::vector<std::string>& carTypes) {
    toolbox = shown;
    if (toolbox->greens > 0) {
        _uiInstanceGreens = &AddTile(*_toolboxContentGreens, *summeryGrid_resources);
        _uiInstanceGreens->SetToRessource(RessourcesIcons::GREENS, toolbox->greens);
    }
    if (toolbox->tools > 0) {
        _uiInstanceTools = &AddTile(*_toolboxContentTools, *summeryGrid_resources);
        _uiInstanceTools->SetToRessource(RessourcesIcons::TOOLS, toolbox->ToolsTotal());
    }
    // Up to three stand side by side.
    bool isOneRow = _uiInstances.size() + carTypes.size() + toolbox->accessories.size() <= 3;
    Object& others = isOneRow ? *summeryGrid_resources : *summeryGrid_other;
    for (const std::string& key : carTypes) {
        auto& tile = AddTile(*_toolboxContentParts, others);
        tile.SetToUnicarPart(key, toolbox->car_parts.at(key), true);
        partsTiles.emplace_back(key, &tile);
    }
    for (const std::string& key : toolbox->accessories) {
        auto* item = MVManagers::instance->mvPlayerinventory->GetAccessory(key);
        if (!item) continue;
        auto& tile = AddTile(*_toolboxContentAccessories, others);
        tile.SetAccessory(*item);
        tile.SetAmount("1");
        itemTiles.emplace_back(key, &tile);
    }
    _summeryScrollRect->object->GetRect().SetBottomInset(toolbox->can2X ? 410 : 0);
}

ToolboxContentElement& ToolboxSummary::AddTile(const Template& tile, Object& grid) {
    _uiInstances.emplace_back(tile.Instantiate(&grid).Get<ToolboxContentElement>());
    _uiInstances.back()->DisableText();
    _uiInstances.back()->hasTilesAbove = &grid == summeryGrid_other.Get();
    return *_uiInstances.back();
}

void ToolboxSummary::Show() {
    object->SetActive(true);
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxSummery);
    _canvasGroupMaskTop->FadeTo(1, 0.5f).Delay(0.5f).With(Ease::QuadInOut);
    if (!toolbox->can2X) _canvasGroupMaskButtom->FadeTo(1, 0.5f).Delay(1.5f).With(Ease::QuadInOut);
    PlaceTiles();
    _summeryScrollRect->StopMovement();
    _summeryScrollRect->SetVerticalPosition(1);
    for (float delay = 0.35f; auto& tile : _uiInstances) {
        tile->GetTransform().SetLocalScale(0);
        Tweens::Scale(*tile->object, 1, 0.2f).Delay(delay).With(Ease::Spring).OnStart([] {
            MVSoundManager::Play(&MVSoundManager::ss_Pop);
        });
        delay += 0.1f;
    }
    ShowButtons(0.075f * float(_uiInstances.size()), MayDouble() && IronSourceInit::CanShowVideo());
}

// As large as their place allows, and in its middle.
void ToolboxSummary::PlaceTiles() {
    constexpr float Margin = 16, RoomForButton = 130, Smallest = 1.35f;
    Object& tiles = *_summeryScrollRect->Content();
    auto& column = *tiles.Get<LayoutGroup>();
    float below = toolbox->can2X ? Margin : RoomForButton;
    column.SetPadding({0, below, 0, Margin});
    Layout::Rebuild(*object);

    size_t longestRow =
        std::max(summeryGrid_resources->Children().size(), summeryGrid_other->Children().size());
    float height = tiles.GetRect().Size().y, place = _summeryScrollRect->object->GetRect().Size().y;
    float size = std::clamp(place / height, Smallest, longestRow > 2 ? 1.6f : 2.1f);
    tiles.transform.SetLocalScale({size, size, 1});
    column.SetPadding({0, below, 0, Margin + std::max(place / size - height, 0.0f) / 2});
    Layout::Rebuild(*object);
}

static void GrowIn(Object& button, float seconds) {
    if (button.IsActive()) return;
    button.SetActive(true);
    button.transform.SetLocalScale(0.8f);
    Tweens::Scale(button, 1, seconds).With(Ease::QuadOut);
}

bool ToolboxSummary::MayDouble() const {
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    return player && player->ads.CanViewAd(AdType::DOUBLE_TOOLBOX) && toolbox->can2X;
}

void ToolboxSummary::ShowButtons(float delay, bool offersDoubling) {
    // Who taps through the cards must not tap the offer away.
    float wait = offersDoubling ? 1 : 0.2f;
    Tweens::Call(this, delay + wait, [this] { GrowIn(*_toolboxBackBttn, 0.1f); });
    if (!offersDoubling) return;
    Tweens::Call(this, delay, [this] {
        MVSoundManager::Play(&MVSoundManager::ss_Pop);
        MVSoundManager::Play(&MVSoundManager::ss_Swipe);
        GrowIn(*_doubleToolboxBttn->object, 0.15f);
        _doubleToolboxBttn->SetIsPressed(false);
    });
}

void ToolboxSummary::Clear() {
    Tweens::Cancel(*this);
    object->SetActive(false);
    DestroyAll(_uiInstances);
    partsTiles.clear();
    itemTiles.clear();
    for (auto& mask : {_canvasGroupMaskTop, _canvasGroupMaskButtom}) {
        Tweens::CancelAll(*mask->object);
        mask->SetAlpha(0);
    }
    _toolboxBackBttn->SetActive(false);
    HideDoubling();
    isDoubling = false;
    toolbox = nullptr;
}

void ToolboxSummary::HideDoubling() {
    Tweens::Cancel(*_doubleToolboxBttn->object);
    Tweens::Cancel(*_doubleToolboxSlider);
    _doubleToolboxBttn->object->SetActive(false);
    _doubleToolboxSlider->object->SetActive(false);
}

void ToolboxSummary::DoubleToolbox() {
    toolbox->can2X = false; // also when a forced message lets the opening begin anew
    isDoubling = true;
    _doubleToolboxBttn->SetIsPressed(true);
    HideDoubling();
    _doubleToolboxSlider->SetValue(1);
    _doubleToolboxSlider->object->SetActive(true);
    IronSourceInit::instance->onVideoOver.Add(this, [this] { AwaitDoubling(); });
}

void ToolboxSummary::OfferAgain(const std::string& reason) {
    if (!std::exchange(isDoubling, false)) return; // the player has gone on
    IronSourceInit::instance->onVideoOver.Remove(this);
    HideDoubling();
    toolbox->can2X = true;
    bool mayDouble = MayDouble(); // there may soon be a video again
    ShowButtons(0, mayDouble);
    if (reason.empty()) return; // the player closed the video
    TooltipsHandler::ShowTooltip(reason, mayDouble ? *_doubleToolboxBttn->object : *_toolboxBackBttn)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(80)
        .SetDelay(0.2f)
        .SetAutodisable(3)
        .Start();
}

// A video that the backend refuses brings no answer to end the bar.
void ToolboxSummary::AwaitDoubling() {
    constexpr float LongestWait = 4;
    IronSourceInit::instance->onVideoOver.Remove(this);
    if (!_doubleToolboxSlider->object->IsActive()) return;
    Tweens::Call(_doubleToolboxSlider.Get(), LongestWait, [this] { HideDoubling(); }).Unscaled();
}

void ToolboxSummary::ShowDoubleToolboxVisuals(const Toolbox& more) {
    MVResources::AddToolboxToPlayer(more, CountTime);
    if (!std::exchange(isDoubling, false)) return;
    Slider& slider = *_doubleToolboxSlider;
    slider.object->SetActive(true);
    FlyMore(RessourcesIcons::GREENS, _uiInstanceGreens.Get(), toolbox->greens, more.greens);
    FlyMore(RessourcesIcons::TOOLS, _uiInstanceTools.Get(), toolbox->ToolsTotal(), more.ToolsTotal());
    CountMoreContent(more);
    Tweens::Cancel(slider);
    Tweens::Value(&slider, 1, 0, 1.5f, [&slider](float value) { slider.SetValue(value); })
        .Delay(0.5f)
        .With(Ease::QuadInOut)
        .Unscaled()
        .OnComplete([this] { HideDoubling(); });
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount, CountTime);
}

void ToolboxSummary::CountMoreContent(const Toolbox& more) {
    for (auto& [key, tile] : partsTiles)
        if (const int* parts = more.car_parts.Find(key)) {
            int before = toolbox->car_parts.at(key);
            tile->SetAmountOverTime(before, before + *parts, CountTime);
        }
    for (auto& [key, tile] : itemTiles)
        if (std::ranges::count(more.accessories, key)) {
            tile->SetAmount("2");
            tile->PopAmounts();
        }
}

void ToolboxSummary::FlyMore(RessourcesIcons type, ToolboxContentElement* tile, int before, int more) {
    if (more <= 0) return;
    MVResources::instance->flights->Spawn3DRessource({.type = type,
                                                      .amount = more,
                                                      .from = _doubleToolboxSlider->object,
                                                      .delayMin = 0.2f,
                                                      .delayMax = 0.6f});
    if (tile) tile->SetAmountOverTime(before, before + more, CountTime);
}
