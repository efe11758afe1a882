/*
 * Runs the opening of a toolbox, from the message that brings it to the clearing of the view.
 * ShowAToolbox builds a garage, adds the cards to it and queues a matching state for each, with
 * the summary last. Taps come in through AdvanceToolbox: the first opens the box, and later ones
 * take the next state off the queue and show what belongs to it. Queue and cards are walked in
 * step, so both must be filled in the same order. HideToolbox only begins the way out;
 * CleanUpToolboxVisuals takes the stage down and leaves the view ready for another box.
 */
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Broadcast.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/Broadcasts.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/CarData.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/RaceGroup.h"
#include "game/progression/toolbox/opening/ToolboxSummary.h"
#include "game/progression/toolbox/stage/ToolboxVisualHandler.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/resources/ToolboxCredit.h"
#include <algorithm>

REGISTER_COMPONENT(ToolboxVisualizer);

// The sound manager may be absent, for instance when this is reached through the clean-up, and
// then there is nothing to stop.
static void StopShaking() {
    if (auto& sounds = MVManagers::instance->mvSoundManager) sounds->ss_ToolboxShake->StopSound();
}

void ToolboxVisualizer::ShowAToolbox(const MVMessageInstance& message) {
    // Must come first: it drops the credit, switches the object off and may stop the shaking
    // sound, all of which are set anew below.
    CleanUpToolboxVisuals();
    object->SetActive(true);
    currentToolboxStatus = ToolboxStatus::NOTOPEN;
    credit = message.toolboxCredit;
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxShake);
    BuildStage(*message.toolbox);
    AddCards(message.toolbox);
    ShowName(*message.toolbox);
    FadeInToolboxImage();
}

void ToolboxVisualizer::BuildStage(const Toolbox& toolbox) {
    Object& garage = garagePrefab.LoadNow()->Instantiate();
    // The garage has no parent and is persistent, so it does not go with this object and has to be
    // destroyed by hand.
    garage.MakePersistent();
    garageInstance = garage.Get<ToolboxVisualHandler>();
    int id = toolbox.toolbox_id;
    garageInstance->SpawnToolbox(
        *this, toolbox, *(toolbox.isToolcabinet ? Get3DToolcabinetPrefab(id) : Get3DToolboxPrefab(id)));
    // Made for the first box only and kept for later ones; the clean-up releases it but does not
    // drop it. The number of samples therefore stays as it was chosen here.
    if (!toolboxRenderTexture) {
        int samples = MVGraphicsHandler::IsLowEndDevice() ? 0 : Quality::samples;
        toolboxRenderTexture = MakeAsset<RenderTexture>(
            RenderTexture::Settings{.samples = samples,
                                    .name = FillText("ToolboxVisualizer antiAliasing {0}", samples),
                                    .sizeFrom = Screen::Size});
        toolboxImage->SetTexture(toolboxRenderTexture.Shared());
    }
    // Needed for each box, since the new garage brings its own camera. It comes after SpawnToolbox
    // because that may exchange the camera rig.
    garageInstance->GetToolboxCamera().target = toolboxRenderTexture;
}

// The best comes last, and what the game does not know first.
void ToolboxVisualizer::AddCards(const Ptr<Toolbox>& toolbox) {
    const MVManagers& hub = *MVManagers::instance;
    std::vector<std::string> carTypes;
    for (auto& [key, amount] : toolbox->car_parts) carTypes.push_back(key);
    // With rarities 2, unknown and 0 the order becomes unknown (-1), 0, 2. Equal ones keep the
    // order they had.
    std::ranges::stable_sort(carTypes, {}, [&](const std::string& key) {
        return hub.mvUnicarManager->HasUnicar(key) ? hub.mvUnicarManager->GetUnicarByKey(key)->Rarity : -1;
    });
    // This sorts the toolbox's own list, so the summary, which is given the same toolbox, finds
    // the accessories in this order too.
    std::ranges::stable_sort(toolbox->accessories, {}, [&](const std::string& key) {
        auto* item = hub.mvPlayerinventory->GetAccessory(key);
        return item ? item->Rareness() : -1;
    });
    // From here on each card added to the garage is paired with one state in the queue. A card
    // without its state, or a state without its card, would shift all that follow.
    for (const std::string& key : carTypes) {
        garageInstance->AddPart(key, toolbox->car_parts.at(key));
        currentToolboxStates.push_back(ToolboxStatus::PARTS);
    }
    for (const std::string& key : toolbox->accessories) {
        garageInstance->AddAccessory(key);
        currentToolboxStates.push_back(ToolboxStatus::ACCESSORY);
    }
    if (toolbox->tools > 0) {
        garageInstance->AddRessource(RessourcesIcons::TOOLS, toolbox->tools, toolbox->tools_boost);
        currentToolboxStates.push_back(ToolboxStatus::TOOLS);
    }
    if (toolbox->greens > 0) {
        garageInstance->AddRessource(RessourcesIcons::GREENS, toolbox->greens, {});
        currentToolboxStates.push_back(ToolboxStatus::GREENS);
    }
    // The one state without a card. It is added even for a box with no content, so Open can look
    // at the front of the queue.
    currentToolboxStates.push_back(ToolboxStatus::SUMMERY);
    summary->CreateSummery(toolbox, carTypes);
}

void ToolboxVisualizer::ShowName(const Toolbox& toolbox) {
    int id = toolbox.toolbox_id;
    _toolboxNameTMP->SetText(toolbox.isToolcabinet
                                 ? Localized("toolcabinet_" + std::to_string(id))
                                 : FillText(Localized("x_toolbox"), "", MVResources::GetToolboxName(id)));
    Object& label = *_toolboxNameTMP->object->Parent();
    // The colour is asked for with one more than the id: box 0 takes the colour of rarity 1.
    label.Get<Image>()->SetColor(MVManagers::instance->colorHandler->GetRarityColor(id + 1));
    // A scaling left over from the last box would otherwise work against the new one.
    Tweens::Cancel(label);
    label.transform.SetLocalScale(0);
    Tweens::Scale(label, 1, 0.15f).Delay(0.5f).With(Ease::Spring);
}

// The view counts as covering only when the fade has ended. Until then HideToolbox does nothing,
// so the box cannot be sent away halfway in. The fade is unscaled and goes on while game time is
// slowed or stopped.
void ToolboxVisualizer::FadeInToolboxImage() {
    MVMessage::instance->SetTweening(true);
    GetTransform().SetLocalScale(1);
    auto show = [this](float alpha) { toolboxImage->SetAlpha(alpha); };
    show(0);
    Tweens::Value(this, 0, 1, 0.2f, show).With(Ease::QuadInOut).Unscaled().OnComplete([this] {
        SetCovering(true);
        MVMessage::instance->SetTweening(false);
    });
}

// What was switched off is told too that it may come back, though it has been hidden meanwhile.
void ToolboxVisualizer::SetCovering(bool set) {
    // The exchange yields the old value, so listeners hear of real changes only. The clean-up can
    // thus call this again after HideToolbox without a second broadcast.
    if (std::exchange(isCovering, set) != set) Broadcast(&IShowToolbox::OnShowToolbox, !set, !set);
}

void ToolboxVisualizer::AdvanceToolbox() {
    if (currentToolboxStatus == ToolboxStatus::NOTOPEN) return Open();
    // Taking the callback away first keeps the lid from asking for content as well when its
    // animation gets there.
    if (currentToolboxStatus == ToolboxStatus::OPENING) garageInstance->SkipOpenToolbox();
    ShowToolboxContent();
}

void ToolboxVisualizer::Open() {
    StopShaking();
    // The sound fits the first card to come. A box that holds only the summary gets the one for
    // resources.
    ToolboxStatus first = currentToolboxStates.front();
    MVSoundManager::Play(first == ToolboxStatus::PARTS || first == ToolboxStatus::ACCESSORY
                             ? &MVSoundManager::ss_ToolboxOpenAccessory
                             : &MVSoundManager::ss_ToolboxOpenRessources);
    currentToolboxStatus = ToolboxStatus::OPENING;
    // Opening counts as a change, so the first card also has to wait out the shortest stay.
    lastChange = Clock::UnscaledTime();
    garageInstance->FadeToolboxCameraBackground(0.75f, 0.5f);
    // The lid brings the first card by itself if the player does not tap before it is open.
    garageInstance->OpenToolbox([this] { ShowContentIfOpening(); });
    Object& label = *_toolboxNameTMP->object->Parent();
    Tweens::Cancel(label);
    Tweens::Scale(label, 0, 0.15f).Delay(0.5f).With(Ease::Spring);
}

void ToolboxVisualizer::ShowContentIfOpening() {
    // A tap may have moved the view on already, and then the lid must not bring another card.
    if (currentToolboxStatus == ToolboxStatus::OPENING) ShowToolboxContent();
}

void ToolboxVisualizer::ShowToolboxContent() {
    constexpr double minToolboxWait = 0.075;
    TooltipsHandler::HideTooltips();
    if (Clock::Time() - lastShowContent < minToolboxWait) return;
    // Noted before the checks below, so a tap that merely hurries a card also starts the short
    // wait against double taps.
    lastShowContent = Clock::Time();
    // The order matters, because HurryCard moves the card. It is asked only when no change is
    // pending and something is still to come; if the card was still on its way, the tap is used up
    // by that. Nothing here resets nextChange, so it must read as empty once its tween has run or
    // was cancelled.
    if (nextChange || currentToolboxStates.empty() || garageInstance->HurryCard()) return;
    if (currentToolboxStates.front() != ToolboxStatus::SUMMERY)
        MVSoundManager::Play(&MVSoundManager::ss_ToolboxClick);
    // Faster changes flash so often that they could bring on a fit. A tap that comes too early counts then.
    constexpr double ShortestStay = 0.7;
    // If the last change was at 10.0 and the tap comes at 10.2, the wait is 0.5 seconds. For a tap
    // at 11.0 the difference is negative and becomes 0.
    double wait = std::max(lastChange + ShortestStay - Clock::UnscaledTime(), 0.0);
    nextChange = &Tweens::Call(this, float(wait), [this] { ShowNextContent(); }).Unscaled();
}

void ToolboxVisualizer::ShowNextContent() {
    lastChange = Clock::UnscaledTime();
    // Before the first card there is none in front, and this does nothing.
    garageInstance->HideCard();
    currentToolboxStatus = currentToolboxStates.front();
    currentToolboxStates.pop_front();
    if (currentToolboxStatus != ToolboxStatus::SUMMERY) return ShowCard();
    _toolboxBackgroundImage->SetEnabled(false);
    // OTHER has no text of its own in FadeInCardText and so falls through to the word for the
    // summary.
    FadeInCardText(RessourcesIcons::OTHER);
    Get<Cover>()->counters = Cover::Counters::SHOW;
    summary->Show();
    constexpr float TimeToDarken = 1.5f;
    // The garage moves on for 1.5 seconds behind the summary before it is stopped. The clean-up
    // cancels this object's tweens before it destroys the garage, so the call does not come too
    // late.
    Tweens::Call(this, TimeToDarken, [this] { garageInstance->HoldStill(); });
}

// Parts and accessories are queued before tools and greens. Once one of them has switched the
// background on, it stays on for the resources after them; a box with resources alone is shown
// without it.
void ToolboxVisualizer::ShowCard() {
    if (currentToolboxStatus == ToolboxStatus::PARTS || currentToolboxStatus == ToolboxStatus::ACCESSORY)
        _toolboxBackgroundImage->SetEnabled(true);
    else
        MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenRessources, 0.2f);
    _toolboxBackgroundImage->SetColor(CardBackgroundColor());
    // The box is open already, so it only jumps. The empty callback replaces the one from Open,
    // and no further card is asked for.
    garageInstance->OpenToolbox({});
    FadeInCardText(garageInstance->ShowNextCard());
}

// Accessories stand before black and tools before the colour of the player's race group. Anything
// else, or tools while the player or the performance is not there, gets the default colour.
Color ToolboxVisualizer::CardBackgroundColor() const {
    if (currentToolboxStatus == ToolboxStatus::ACCESSORY) return {0, 0, 0};
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    if (currentToolboxStatus != ToolboxStatus::TOOLS || !player || !player->race_performance) return {};
    return RaceGroup::OfRank(player->race_performance->score_rank).raceGroupColor;
}

void ToolboxVisualizer::FadeInCardText(RessourcesIcons type) {
    _cardTypeTMP->SetText(
        ExtensionMethods::Capitalize(type == RessourcesIcons::GREENS  ? Localized("Shop", "greens")
                                     : type == RessourcesIcons::TOOLS ? Localized("Shop", "tools")
                                     : type == RessourcesIcons::PARTS ? Localized("Shop", "parts")
                                     : type == RessourcesIcons::ITEM  ? Localized("Workshop", "accessory")
                                                                      : Localized("social", "summary")));
    // A quick tap can come while the last text is still fading in; that fade has to end before the
    // alpha is set back to 0.
    Tweens::CancelAll(*_canvasGroupFade->object);
    _canvasGroupFade->SetAlpha(0);
    _canvasGroupFade->FadeTo(1, 0.5f).Delay(0.5f).With(Ease::QuadInOut);
}

// Like IsInRecord, this needs the credit, which exists only between ShowAToolbox and the clean-up.
void ToolboxVisualizer::CountIn(RessourcesIcons type, int amount, float wait) {
    credit->Add(type, amount, wait);
    Get<Cover>()->counters = Cover::Counters::SHOW;
}

bool ToolboxVisualizer::IsInRecord() const { return credit->IsInRecord(); }

void ToolboxVisualizer::DoubleToolbox() { summary->DoubleToolbox(); }

void ToolboxVisualizer::OfferDoublingAgain(const std::string& reason) { summary->OfferAgain(reason); }

void ToolboxVisualizer::ShowDoubleToolboxVisuals(const Ptr<Toolbox>& more) {
    summary->ShowDoubleToolboxVisuals(*more);
    // Parts and items come with the load at the box's end, which was too early for these.
    if (!isCovering) MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void ToolboxVisualizer::HideToolbox(bool instant) {
    if (!isCovering) return; // it is on its way in or out
    // Set at once, so that a second press of the back button ends at the check above and the
    // player's details are not loaded twice.
    SetCovering(false);
    summary->HideDoubling();
    MVResources::instance->BreakAddToRessources();
    if (instant)
        MVMessage::instance->InstantHideToolbox();
    else
        MVMessage::instance->HideMessageBackBttn();
    // Cards that were sent off early have counted nothing, and parts and items come only this way.
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void ToolboxVisualizer::CleanUpToolboxVisuals() {
    // The sound still runs only if the box was never opened, since Open stops it itself.
    if (std::exchange(currentToolboxStatus, ToolboxStatus::NONE) == ToolboxStatus::NOTOPEN) StopShaking();
    currentToolboxStates.clear();
    // This also cancels a pending nextChange, which would otherwise take a state from the queue
    // that was just emptied.
    Tweens::CancelAll(*object);
    object->SetActive(false);
    SetCovering(false);
    Get<Cover>()->counters = Cover::Counters::HIDE;
    credit = nullptr;
    _toolboxBackgroundImage->SetEnabled(false);
    Tweens::CancelAll(*_canvasGroupFade->object);
    _canvasGroupFade->SetAlpha(0);
    summary->Clear();
    if (garageInstance) garageInstance->object->Destroy();
    if (toolboxRenderTexture) toolboxRenderTexture->Release();
}

void ToolboxVisualizer::OnDestroyed() {
    if (garageInstance) garageInstance->object->Destroy();
}

AssetPtr<Template> ToolboxVisualizer::Get3DToolboxPrefab(int toolboxID) const {
    // Ids below 0 take the first model. With 5 models, id 7 gives 7 % 5 = 2, the third one. The
    // list must not be empty, as its size is the divisor.
    return toolboxPrefabs.at(size_t(std::max(toolboxID, 0)) % toolboxPrefabs.size()).LoadNow();
}

AssetPtr<Template> ToolboxVisualizer::Get3DToolcabinetPrefab(int toolcabinetID) const {
    return _toolcabinetPrefabs.at(size_t(std::max(toolcabinetID, 0)) % _toolcabinetPrefabs.size()).LoadNow();
}

// Greens, and any kind not named here, get the general resource card.
const Template& ToolboxVisualizer::GetToolboxCardPrefab(RessourcesIcons type) const {
    return *(type == RessourcesIcons::TOOLS   ? _toolboxCardTools
             : type == RessourcesIcons::ITEM  ? _toolboxCardAccessory
             : type == RessourcesIcons::PARTS ? _toolboxCardParts
                                              : _toolboxCardRessource);
}
