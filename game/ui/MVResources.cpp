/*
 * Spending and rewards change the player's record at once, while two running counters, greens and
 * tools, let the displayed numbers catch up frame by frame. OnUpdate first counts and then decides
 * about visibility, because ShowOrHide asks IsCounting, which rests on what CountUpAll has just
 * stored. Callbacks handed over with an amount wait in one shared list until neither counter
 * moves. The strip shows when the screen wants it, a message asks for it or a count is running,
 * and MakeRoom shifts the layout where the screen had not planned for it. The static functions at
 * the end build the texts with amounts, icons and reward names that other screens display.
 */
#include "game/ui/MVResources.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/cars/CarData.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/MVOnboarding.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/resources/PlayerRessources.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/ui/widgets/PlayerNameAndImage.h"
#include <algorithm>

REGISTER_COMPONENT(MVResources);

// A count whose last moving frame is at 20 s keeps the strip up until 21.5 s. Never is a moment
// already past, so IsCounting sees nothing left to wait for.
static constexpr double StaysAfterCount = 1.5, Never = -10;
static constexpr float SlideTime = 0.15f;

void MVResources::OnCreated() { instance = this; }

void MVResources::OnStarted() {
    if (!MVManagers::instance) return; // the scene is run alone
    PlayerLoad& load = *MVManagers::Backend().playerLoad;
    load.onRecord.Add(this, [this] { SetPlayer(*MVManagers::MyPlayer()); });
    load.onLoaded.Add(this, [this] { SetInitialResources(); });
}

// Starts the curve again from the number on display, so a change in the middle of a count goes on
// from there without a jump. Without a new wait, one that is still running is kept.
void MVResources::Counter::Restart(std::optional<float> newWait) {
    if (newWait) wait = *newWait;
    time = 0;
    start = shown;
}

// Puts the counter at rest on the balance. The negative time tells CountUp to call Restart when
// the balance next differs.
void MVResources::Counter::SetTo(int balance) {
    shown = start = balance;
    time = -1;
}

void MVResources::AddGreensToPlayer(int amount, std::optional<float> wait, Action onDone) {
    // The record changes before the instance is looked at, so the balance is right even where no
    // strip exists. In that case onDone is not kept and does not run.
    MVManagers::MyPlayer()->greens += amount;
    if (!instance) return;
    instance->greens.Restart(wait);
    instance->AddActionToCountUp(std::move(onDone));
}

void MVResources::AddToolsToPlayer(int amount, std::optional<float> wait, Action onDone) {
    MVManagers::MyPlayer()->tools += amount;
    if (!instance) return;
    instance->tools.Restart(wait);
    instance->AddActionToCountUp(std::move(onDone));
}

void MVResources::AddToolboxToPlayer(const Toolbox& toolbox, std::optional<float> wait, Action onDone) {
    MVManagers::MyPlayer()->AddToolbox(toolbox);
    if (!instance) return;
    // Only the waits are set here, and only for what the toolbox contains. The count itself begins
    // when CountUp finds that the balance differs from the number shown.
    if (wait && toolbox.greens != 0) instance->greens.wait = *wait;
    if (wait && toolbox.ToolsTotal() != 0) instance->tools.wait = *wait;
    instance->AddActionToCountUp(std::move(onDone));
}

void MVResources::AddActionToCountUp(Action onDone) {
    if (onDone) onCountUpDone.push_back(std::move(onDone));
}

// Jumps to the balances and drops the time the strip would have stayed. Callbacks still queued are
// not lost: the next CountUpAll finds nothing moving and runs them.
void MVResources::SkipCountUp() {
    if (auto player = MVManagers::MyPlayer()) {
        greens.SetTo(player->greens);
        tools.SetTo(player->tools);
    }
    isCountingUp = false;
    countingUpWait = Never;
    ShowOrHide();
    WriteCounters();
}

bool MVResources::IsCounting() const { return isCountingUp || Clock::UnscaledTime() < countingUpWait; }

void MVResources::BreakAddToRessources() { flights->EndFlights(); }

void MVResources::SetInitialResources() {
    // Only the first call after a reset gets through. Later loads leave the counters alone, so
    // that a changed balance is counted to and not just put there.
    if (std::exchange(haveSetInitialResources, true)) return;
    greens.SetTo(MVManagers::MyPlayer()->greens);
    tools.SetTo(MVManagers::MyPlayer()->tools);
    WriteCounters();
}

void MVResources::ResetInitialRessources() {
    countingUpWait = Never;
    haveSetInitialResources = false;
}

void MVResources::SetRessourcesCanvas(bool set) { _resourcesCanvas->SetEnabled(set); }

void MVResources::SetPlayer(const GSPlayer& player) {
    _playerNameAndImage->SetPlayerName(player.PlayerDisplayName());
    _playerNameAndImage->SetPlayerProfilePicture(player);
}

void MVResources::OnUpdate() {
    // A banned player's record never gets its balances.
    if (MVManagers::IsPlayerLoaded()) CountUpAll();
    ShowOrHide();
}

bool MVResources::CountUp(Counter& counter, int balance, RessourcesIcons icon) {
    // Compares whole numbers, as the player sees them. On the way up from 100 to 150, 149.9 still
    // counts as 149 and goes on; on the way down to 100, 100.9 has already arrived.
    if (int(counter.shown) == balance) return false;
    // Catches changes that did not come through the Add methods: the counter was at rest, so it
    // starts here, from the number shown.
    if (counter.time < 0) counter.Restart({});
    // The wait runs down before the curve's time moves at all. It is not set back afterwards, so a
    // later change without a wait of its own starts at once.
    counter.wait -= Clock::UnscaledFrameTime();
    if (counter.wait <= 0) {
        counter.time += Clock::UnscaledFrameTime();
        counter.shown =
            std::lerp(counter.start, double(balance), double(Clamp01(_countUpAnimation.At(counter.time))));
    }
    if (int(counter.shown) == balance) {
        counter.SetTo(balance);
        PopRessource(icon);
    }
    // Also true in the frame of arrival, so that CountUpAll still writes the final number.
    return true;
}

void MVResources::CountUpAll() {
    auto player = MVManagers::MyPlayer();
    isCountingUp = CountUp(greens, player->greens, RessourcesIcons::GREENS);
    // The call stands on the right of |=, so tools move on even while greens are counting. With ||
    // they would stand still until greens had finished.
    isCountingUp |= CountUp(tools, player->tools, RessourcesIcons::TOOLS);
    int cars = MVCarHandler::GetCarListCount(), garage = MVManagers::Settings()->car_settings.GetMaxCars();
    // Both old values are exchanged in separate statements, so a change of one cannot keep the
    // other from being stored. They start at -1, which makes the first pass write the counters.
    bool isGarageNew = std::exchange(lastCars, cars) != cars;
    isGarageNew |= std::exchange(lastGarage, garage) != garage;
    if (isCountingUp || isGarageNew) WriteCounters();
    if (isCountingUp) {
        countingUpWait = Clock::UnscaledTime() + StaysAfterCount;
        return;
    }
    // The list is emptied before its actions run, so an action may queue another one without
    // disturbing this loop; the new one gets its turn in a later update. An action queued without
    // any change of balance runs here too.
    for (auto& action : std::exchange(onCountUpDone, {})) Log::Guarded("the end of a count", action);
}

void MVResources::WriteCounters() {
    playerRessources->SetToAmount(int(greens.shown), int(tools.shown), lastCars, lastGarage);
}

// At home and at the scanner, unless what lies there wants it otherwise.
bool MVResources::IsWanted() {
    SCENES scene = MVSceneloader::instance->CurrentScene();
    Cover::Counters wanted = Cover::WantedCounters();
    // An opening toolbox comes before the onboarding and scene rules: then only an explicit SHOW
    // brings the counters.
    if (MVMessage::IsShowingToolbox()) return wanted == Cover::Counters::SHOW;
    if (MVOnboarding::GetCurrentState() <= MVOnboarding::OnboardingState::FIRSTRACE) return false;
    if (wanted != Cover::Counters::KEEP) return wanted == Cover::Counters::SHOW;
    return scene == SCENES::MVLobby || scene == SCENES::MVCamera;
}

void MVResources::ShowOrHide() {
    bool isWanted = IsWanted();
    int set = int(MVMessage::MessageRessourcesToShow());
    SCENES scene = MVSceneloader::instance->CurrentScene();
    // Sign-up overrules all three reasons, even a running count.
    bool isShown = (isWanted || IsCounting() || set != 0) && scene != SCENES::MVSignUp;
    if (isShown) band->SetActive(!isWanted); // they slide out as they are
    MakeRoom(isShown && !isWanted);
    if (set == 0) set = int(RessourcesToShow::STANDARD);
    if (isShown) {
        if (scene == SCENES::MVLobby || scene == SCENES::MVCamera) set |= int(RessourcesToShow::PROFILE);
        // Acts only when a wanted counter is missing. With 15 on display, a wish for 7 gives 7 &
        // ~15 = 0 and nothing changes; with 7 on display, 15 leaves bit 8 and the strip is set up
        // anew.
        if (set & ~currentShowRessources) ShowSet(set);
    } else if (currentShowRessources != 0) {
        // Zero marks the strip as hidden, so the slide out starts once and not in every frame, and
        // the next showing finds its bits missing.
        currentShowRessources = 0;
        Slide(false);
    }
    float background = scene == SCENES::MVCamera && !Cover::IsAny() ? 0.75f : 1;
    Image& ground = *_ressourcesWhiteBackground;
    ground.SetAlpha(Lerp(ground.GetColor().a, background, Clock::FrameTime() * 4));
}

void MVResources::ShowSet(int set) {
    currentShowRessources = set;
    auto isIn = [&](RessourcesToShow ressource) { return (set & int(ressource)) != 0; };
    playerRessources->Show(isIn(RessourcesToShow::CARS), isIn(RessourcesToShow::TOOLS),
                           isIn(RessourcesToShow::GREENS));
    _playerBttnObj->SetActive(isIn(RessourcesToShow::PROFILE));
    _playerFillerObj->SetActive(!isIn(RessourcesToShow::PROFILE));
    Slide(true);
    Layout::Rebuild(*ressourcesSmallObjRight);
}

void MVResources::Slide(bool isShown) {
    Object& strip = *ressourcesSmallObjRight;
    // Active in both directions, as the strip has to be visible while it slides out; the end of
    // the tween then switches it off.
    strip.SetActive(true);
    Tweens::Cancel(strip);
    Tweens::MoveAnchoredY(strip, isShown ? 0 : 100, SlideTime).Unscaled().OnComplete([&strip, isShown] {
        strip.SetActive(isShown);
    });
}

void MVResources::MakeRoom(bool forCounters) {
    float height = band->GetRect().Size().y, wanted = forCounters ? height : 0;
    if (hintRoom->IsActive()) wanted += hintRoom->GetRect().Size().y;
    // A step that covers the band's height in about SlideTime, rounded up so that slow progress
    // never becomes zero. A height of 100 and a frame of 0.02 s give 13.3, so 14.
    float step = std::ceil(height * Clock::UnscaledFrameTime() / SlideTime);
    // Moves towards the wanted room by one step at most, from either side, and lands on it
    // exactly.
    room.Set(std::clamp(wanted, room.Own() - step, room.Own() + step));
    // Above all, also above the sign of a lost connection.
    place->GetRect().SetAnchoredY(forCounters ? TopMargin::Total() : room.Own());
}

Object& MVResources::GetRessourcesTransform(RessourcesIcons icon) const {
    return icon == RessourcesIcons::PROFILE ? *_playerBttnObj : playerRessources->IconOf(icon);
}

void MVResources::PopRessource(RessourcesIcons icon) {
    // Items and unlocked cars have no counter of their own here and make the cars' icon pop;
    // toolboxes and the rest do not pop at all.
    if (icon == RessourcesIcons::ITEM || icon == RessourcesIcons::CAR_UNLOCK) icon = RessourcesIcons::CARS;
    if (icon == RessourcesIcons::TOOLBOX || icon == RessourcesIcons::OTHER) return;
    double& wait = popWait.at(size_t(icon));
    if (Clock::Time() - wait <= 0.1) return; // not for each one of many
    // The random part is added to the stored time, so pops are between 0.1 and 0.2 s apart. A pop
    // at 5.00 that draws 0.06 stores 5.06, and the next one is possible after 5.16.
    wait = Clock::Time() + Random::Range(0.0f, 0.1f);
    Object& popped = GetRessourcesTransform(icon);
    Tweens::Cancel(popped);
    Tweens::Scale(popped, Vec3(0.9f, 1.2f, 1), 0.05f).With(Ease::QuadIn).Unscaled().OnComplete([&popped] {
        Tweens::Scale(popped, 1, 0.1f).With(Ease::QuadOut).Unscaled();
    });
}

void MVResources::Bttn_RessourcesTooltip(int which) {
    static constexpr std::pair<RessourcesIcons, const char*> tooltips[] = {
        {RessourcesIcons::CARS, "cars_tooltip"},
        {RessourcesIcons::TOOLS, "tools_tooltip"},
        {RessourcesIcons::GREENS, "greens_tooltip"}};
    // The number is set in the scene, at the buttons, so the order of the table must stay as it
    // is.
    if (which < 0 || which >= int(std::size(tooltips))) return;
    auto& [icon, key] = tooltips[which];
    auto tooltip = TooltipsHandler::ShowTooltip(Localized(key), GetRessourcesTransform(icon));
    // Elsewhere the background would move as well, and bare what lies behind it.
    bool isAtHome = MVSceneloader::instance->CurrentScene() == SCENES::MVLobby && !Cover::IsAny();
    if (isAtHome) tooltip.SetRoom(*hintRoom);
    tooltip.SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(40)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}

void MVResources::Bttn_ShowPlayer() {
    if (MVMessage::IsShowingMessage() || MVMessage::IsShowingPlayer()) return;
    TooltipsHandler::HideTooltips();
    MVMessage::instance->ShowAPlayer(MVManagers::MyPlayer()->AsFriendPlayer());
}

std::string MVResources::GetRessourcesIconAndAmount(const std::string& amount, SpriteIcons sprite,
                                                    int spriteAdd) {
    // The icon comes before the amount, also in the functions named the other way round. 250
    // greens become "<sprite index=10>250", and spriteAdd picks a later picture of the same row.
    return "<sprite index=" + std::to_string(int(sprite) + spriteAdd) + ">" + amount;
}

std::string MVResources::GetRessourcesAmountAndIcon(int amount, SpriteIcons sprite, int spriteAdd) {
    return GetRessourcesIconAndAmount(std::to_string(amount), sprite, spriteAdd);
}

std::string MVResources::GetRessourcesAmountAndIconFormatted(int amount, SpriteIcons sprite, int spriteAdd) {
    return GetRessourcesIconAndAmount(FormatAsDigits(amount, 9999), sprite, spriteAdd);
}

std::string MVResources::GetGreensString(int greens) {
    return GetRessourcesAmountAndIcon(greens, SpriteIcons::greensIcon);
}

std::string MVResources::FormatAsDigits(int amount, int maxBeforeK) {
    // Whole thousands, cut and not rounded: with a limit of 9999, 12999 becomes "12K".
    if (amount > maxBeforeK) return Culture::Current().Format(amount / 1000, "N0") + "K";
    return amount < 1000 ? std::to_string(amount) : Culture::Current().Format(amount, "N0");
}

SpriteIcons MVResources::RessourcesToShowToSpriteIcons(RessourcesToShow ressource) {
    if (ressource == RessourcesToShow::TOOLS) return SpriteIcons::toolsIcon;
    // Whatever is neither TOOLS nor CARS alone, combined bits included, gets the greens icon.
    return ressource == RessourcesToShow::CARS ? SpriteIcons::parkingIcon : SpriteIcons::greensIcon;
}

static std::string Tools(int amount) {
    return MVResources::GetRessourcesAmountAndIcon(amount, SpriteIcons::toolsIcon);
}
static std::string Parts(int amount) {
    return MVResources::GetRessourcesAmountAndIcon(amount, SpriteIcons::partsIcon);
}
static std::string And() { return " " + Localized("and") + " "; }

static std::string Join(const std::string& first, const std::string& second) {
    // The "and" appears only between two texts that both have content.
    return first + (first.empty() || second.empty() ? "" : And()) + second;
}

std::string MVResources::GetRessourcesStringScrap(const UpgradeLevel& level) {
    return Join(level.tools_on_scrap == 0 ? "" : Tools(level.tools_on_scrap),
                level.parts_on_scrap == 0 ? "" : Parts(level.parts_on_scrap));
}

std::string MVResources::GetRessourcesStringScrapMultipleLines(const UpgradeLevel& level) {
    std::string text;
    if (level.tools_on_scrap != 0)
        text = GetRessourcesAmountAndIconFormatted(level.tools_on_scrap, SpriteIcons::toolsIcon) + "\n";
    if (level.parts_on_scrap != 0)
        text += GetRessourcesAmountAndIconFormatted(level.parts_on_scrap, SpriteIcons::partsIcon);
    return text;
}

std::string MVResources::GetRessourcesStringUpgrade(const UpgradeLevel& level,
                                                    std::optional<int> currentParts) {
    std::string toolsPart = level.tools_cost == 0 ? "" : Tools(level.tools_cost);
    std::string partsPart = level.parts_cost == 0 ? "" : Parts(level.parts_cost);
    // A given number of parts also switches on the player's tools in front of their cost: 30 owned
    // and a cost of 50 read "30/<sprite index=11>50". Costs of zero have been left out before, so
    // nothing is put in front of them.
    if (!currentParts) return Join(toolsPart, partsPart);
    if (!toolsPart.empty()) toolsPart = std::to_string(MVManagers::MyPlayer()->tools) + "/" + toolsPart;
    if (!partsPart.empty()) partsPart = std::to_string(*currentParts) + "/" + partsPart;
    return Join(toolsPart, partsPart);
}

std::string MVResources::GetRessourcesStringUpgradeWithZero(const UpgradeLevel& level) {
    return Tools(level.tools_cost) + And() + Parts(level.parts_cost);
}

std::string MVResources::GetToolboxName(int id) {
    auto& names = instance->toolboxNames;
    // Negative ids take the first name and large ones wrap around: with five names, id 7 gives the
    // third. It needs the instance and at least one name.
    return Localized(names.at(size_t(std::max(id, 0)) % names.size()));
}

std::string MVResources::GetRewardString(const GenericReward& reward) {
    const MVManagers& hub = *MVManagers::instance;
    // The first kind that is present decides, in this order, and the others go unmentioned.
    // Toolbox, greens and tools are tested for being set, not for being above zero, so toolbox 0
    // counts as a reward.
    if (!reward.unicarKey.empty()) {
        auto type = hub.mvUnicarManager->GetUnicarByKey(reward.unicarKey);
        return FillText(Localized("x_cars"), "x1", type->GetName(),
                        hub.mvCarhandler->GetRarenessName(type->Rarity - 1, true));
    }
    if (reward.toolboxId) {
        std::string name = GetToolboxName(*reward.toolboxId);
        return FillText(Localized("x_toolbox"), "x1 ",
                        GetRessourcesIconAndAmount(name, SpriteIcons::toolboxesIcon, *reward.toolboxId));
    }
    if (!reward.accessoryKey.empty()) {
        auto* accessory = hub.mvPlayerinventory->GetAccessory(reward.accessoryKey);
        return accessory ? accessory->GetTooltip(1) : "";
    }
    if (reward.greens) return FillText(Localized("x_greens"), *reward.greens);
    if (reward.tools) return FillText(Localized("x_tools"), *reward.tools);
    return "";
}
