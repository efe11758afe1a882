#include "game/race/hud/DizivUzerCarScreen.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/garage/profile/CarShowcase.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/screen/RaceEntry.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/resources/XPBar.h"
#include <algorithm>

REGISTER_COMPONENT(DizivUzerCarScreen);

using Race = DizivUzerController;
using OnboardingState = MVOnboarding::OnboardingState;

static constexpr float CountWait = 0.75f, CountTime = 1.5f;

static const UpgradeLevel& Level() { return *Race::currentCar->carData->upgrade_2; }
static bool IsAtMaxLevel() { return Race::currentCar->CanUpgradeUp() == Car::UpgradeIssue::MAXLEVEL; }
// The first scripted race has just moved the newcomer on to this.
static bool IsStillOnboarding() { return MVOnboarding::GetCurrentState() == OnboardingState::SECONDRACE; }

static Tween& PopIn(Object& object) {
    object.SetActive(true);
    object.transform.SetLocalScale(0);
    return Tweens::Scale(object, 1, 0.2f).With(Ease::Spring);
}

void DizivUzerCarScreen::HideOverlays() {
    TooltipsHandler::HideTooltips();
    if (MVResources::instance) MVResources::instance->xpBar->ShowXPBar(false);
}

// --- What the race has brought

void DizivUzerCarScreen::NoteFinish() {
    playerAtFinish = MVManagers::MyPlayer();
    if (playerAtFinish && Race::currentCar)
        partsAtFinish = playerAtFinish->GetPartsForCar(*Race::currentCar->carData);
}

void DizivUzerCarScreen::SetToCar() {
    if (!Race::currentCar) return;
    Start(UpdateRaceAgainText());
    if (IsStillOnboarding())
        TooltipsHandler::ShowTooltip(Localized("onboarding_getparts"), *tooltip1Pos)
            .SetAnchor(ToolTipAnchor::TOP)
            .SetFollowTargetPosition(true, false)
            .SetDelay(3.5f)
            .Start();
    if (!Race::currentRace) return;
    Start(ShowXPIE(Race::currentRace->gsID()));
    CreditParts();
}

// The backend's answer, which brings the XP, may still be on its way.
Routine DizivUzerCarScreen::ShowXPIE(std::string raceID) {
    while (!MVXPHandler::GetTempXP(raceID)) co_await NextFrame();
    headlineObj->SetActive(false); // the bar takes its place
    XPBar& bar = *MVResources::instance->xpBar;
    bar.ShowXPBar(true);
    bar.CreateXpObj(Localized("raced_a_track"), MVXPHandler::GetTempXP(raceID)->amount, 1, raceID, -100);
}

void DizivUzerCarScreen::CreditParts() {
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    std::string type = Race::currentCar->carData->unicar()->Uni_key;
    int won = isRunCounted ? Race::currentRace->car_progression : 0, held = player->GetPartsForCar(type);
    // A record that was loaded after the finish may hold the parts already.
    int now = player == playerAtFinish ? held + won : std::max(held, partsAtFinish + won);
    int before = now - won;

    player->OverwritePartsForCar(type, before); // the screen begins with these
    ShowCar();
    ShowParts(before);
    player->OverwritePartsForCar(type, now);
    MVGameSparksAnalysis::PlayerCreditParts(type, won, now, "race_car");
    PopIn(*carLevelObj).Delay(0.1f).OnComplete([=, this] { CountParts(before, now); });
}

void DizivUzerCarScreen::ShowCar() {
    carShowcase->SetToCar(Race::currentCar);
    carNameAndTag->SetToCar(Race::currentCar);
    carLevelCircle->SetToCar(Race::currentCar, true);
    partsGoal_text->SetText(IsAtMaxLevel()
                                ? Localized("car_at_max_level")
                                : FillText(Localized("parts_for_level"), Level().current_level + 1));
}

void DizivUzerCarScreen::ShowParts(int parts) {
    racesFraction_text->SetText(IsAtMaxLevel() ? Localized("max_level")
                                               : FillText("{0}/{1}", parts, Level().parts_cost));
}

void DizivUzerCarScreen::CountParts(int before, int now) {
    if (!Race::currentCar) return;
    partsWon_text->SetText(FillText("+{0}", now - before));
    if (now > before) PopIn(*partsWonObj).Delay(0.2f);

    int cost = Level().parts_cost;
    float from = LevelCircle::ShareOf(before, cost), to = LevelCircle::ShareOf(now, cost);
    if (IsAtMaxLevel() || from >= 1) {
        Start(WaitToEnableBack(0.2f, !IsAtMaxLevel(), now));
        return;
    }
    carLevelCircle->ChangeXPFromTo(from, to, CountWait);
    changeTextRoutine = Start(ChangeTextOverTime(before, now, cost, CountWait));
    ss_GainXP->PlaySound(0.5f);
    Start(WaitToEnableBack(2.3f, to >= 1, now));
}

// It stops short of the last value, which WaitToEnableBack writes.
Routine DizivUzerCarScreen::ChangeTextOverTime(int from, int to, int max, float wait) {
    co_await Seconds(wait);
    for (float time = 0; time < CountTime; time += Clock::FrameTime()) {
        int parts = int(Lerp(float(from), float(to), time / CountTime));
        racesFraction_text->SetText(FillText("{0}/{1}", std::clamp(parts, 0, max), max));
        co_await NextFrame();
    }
}

Routine DizivUzerCarScreen::WaitToEnableBack(float wait, bool setUpgrade, int newAmountOfParts) {
    co_await Seconds(wait);
    if (!Race::currentCar) co_return;
    Stop(changeTextRoutine);
    ShowParts(newAmountOfParts);
    if (setUpgrade) {
        carLevelCircle->SetToCar(Race::currentCar, true);
        if (!IsStillOnboarding()) OfferLevelUp();
    }
    co_await Seconds(0.5);
    if (CanRaceAgain()) PopIn(*raceAgainObj);
}

void DizivUzerCarScreen::OfferLevelUp() {
    Car::UpgradeIssue issue = Race::currentCar->CanUpgradeUp();
    if (issue == Car::UpgradeIssue::PARTS || issue == Car::UpgradeIssue::MAXLEVEL) return;
    PopIn(*_levelUpObj);
    constexpr float RoomForHint = 56;
    float place = partsPanel->GetRect().AnchoredPosition().y;
    Tweens::MoveAnchoredY(*partsPanel, place - RoomForHint, 0.2f).With(Ease::QuadOut);
    if (issue == Car::UpgradeIssue::NONE)
        _levelUpBttn->SetHighlightColor();
    else
        _levelUpBttn->SetColor(*MVManagers::instance->colorHandler->buttonColorOrange);
    _levelUpBttn->SetInteractable(true);
    ss_UpgradeReady->PlaySound();
    if (!MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::RACEUPGRADE)) return;
    std::string name = Race::currentCar->carData->unicar()->GetName();
    TooltipsHandler::ShowTooltip(FillText(Localized("onboarding_raceupgrade"), name), *_levelUpBttn->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetFollowTargetPosition(true, false)
        .SetDelay(0.5f)
        .SetOffset(44)
        .Start();
}

// --- The same race once more

// A quick race has an end time too, but only one try.
bool DizivUzerCarScreen::CanRaceAgain() {
    const Ptr<MVRace>& race = Race::currentRace;
    return MVOnboarding::GetCurrentState() == OnboardingState::DONE && race && !race->isOnboarding &&
           Race::currentRaceType != Race::RaceType::QUICK &&
           MVManagers::Backend().GetCurrentTime() < race->DT_raceEndTime;
}

// The list may hold a newer record than the one that was handed over. None when the car is gone.
static Ptr<Car> ListedCar() { return Car::GetCarFromID(Race::currentCar->carData->gsID()); }

int DizivUzerCarScreen::CooldownPrice() {
    Ptr<Car> car = ListedCar();
    return (car ? car : Race::currentCar)->CooldownPrice();
}

std::string DizivUzerCarScreen::WithPrice(const std::string& key) {
    int price = CooldownPrice();
    return FillText(Localized(key), price > 0 ? MVResources::GetGreensString(price) : "");
}

Routine DizivUzerCarScreen::UpdateRaceAgainText() {
    while (Race::currentCar) {
        raceAgain_text->SetText(WithPrice("race_again"));
        if (CooldownPrice() == 0) break;
        co_await RealSeconds(5);
    }
}

void DizivUzerCarScreen::Bttn_RaceAgain() {
    if (Race::currentRaceType != Race::RaceType::NORMAL || MVSceneloader::instance->IsLoading()) return;
    if (!MVManagers::Backend().IsConnectedOrTell() || !RaceEntry::FindOpenRace(*Race::currentRace)) return;
    Ptr<Car> car = ListedCar();
    if (!car || CooldownPrice() == 0) return OnRemoveCooldown();
    HideOverlays(); // the question shows the greens where the XP bar is
    Car::AskRemoveCooldown(car, true,
                           {.yes = WhileAlive(this, [this] { RemoveCooldown(false); }),
                            .ad = WhileAlive(this, [this] { RemoveCooldown(true); }),
                            .no = {}});
}

void DizivUzerCarScreen::RemoveCooldown(bool byVideo) {
    Ptr<Car> car = ListedCar();
    if (!car || !RaceEntry::FindOpenRace(*Race::currentRace)) return;
    Car::RemoveCooldown(car, byVideo, WhileAlive(this, [this](bool isRemoved) {
                            bool isHere = Race::currentCar && Race::currentRace &&
                                          !MVSceneloader::instance->IsLoading();
                            if (isRemoved && isHere) OnRemoveCooldown();
                        }));
}

void DizivUzerCarScreen::OnRemoveCooldown() {
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    HideOverlays();
    MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
    Ptr<Car> car = ListedCar();
    Ptr<MVRace> race = RaceEntry::FindOpenRace(*Race::currentRace);
    if (!car || !race) return;
    Clock::SetTimeScale(Race::RaceTimeScale);
    Race::currentCar = car;
    Race::currentRace = race;
    Race::currentRaceType = Race::RaceType::NORMAL;
    if (!race->isOnboarding)
        MVManagers::Backend().races->RaceList_StartParticipate(race->gsID(), car->carData->gsID());
    MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer);
}
