#include "game/race_org/screen/ShowRaceScreen.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GenericReward.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/garage/list/BaseCarlist.h"
#include "game/garage/list/MVCarlist.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/screen/RaceEntry.h"
#include "game/race_org/screen/RaceStage.h"
#include "game/race_org/screen/RequiredCarOffer.h"
#include "game/race_org/screen/ShowRaceInformation.h"
#include "game/race_org/screen/ShowRaceOverr.h"
#include "game/race_org/screen/TrackInformation.h"
#include "game/race_org/screen/TrackLogo.h"
#include "game/race_org/times/ShowRaceTimes.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/RequestProblem.h"
#include <ranges>

REGISTER_COMPONENT(ShowRaceScreen, SwipableMenu);

using enum ShowRaceScreen::RaceScreen;

void ShowRaceScreen::CarListSetToRace(const MVRace& race) {
    carList->disableFromList = BaseCarlist::DisableFromList::FromRace(race, false);
    carList->SetCurrentTrackTag(race.GetTag());
    CreateCarList();
}

void ShowRaceScreen::CreateCarList() {
    carList->SortNow();
    carList->CreateList([this](const std::string& id) { entry->OnSelectCar(id); },
                        [this](const std::string& id) { OnLevelUpCar(id); });
}

void ShowRaceScreen::SetRaceBackground(const MVRace& race) { stage->SetRaceBackground(race); }
void ShowRaceScreen::DisableRaceBackground() { stage->DisableRaceBackground(); }

bool ShowRaceScreen::IsBusy() const {
    return (currentScreen == RACEOVER && object->IsActive()) || entry->IsCommitted() || carOffer->IsBuying();
}

void ShowRaceScreen::ShowRace(const Ptr<MVRace>& race, bool isClosed) {
    currentRace = race;
    ShowPages(isClosed);
    TooltipsHandler::HideTooltips();
    stage->ShowPlayerCars(race);
    for (auto& information : trackInformations) information->SetToRace(*race);
    for (auto& logo : trackLogos) logo->SetToRace(*race);
    ChangeScreenInstant(int(INFORMATION));
    isClosed ? ShowClosedRace() : ShowOpenRace();
}

void ShowRaceScreen::ShowPages(bool isClosed) {
    for (Object* part : {topObj.Get(), raceInformation->object, raceTimes->object, carListPage.Get()})
        part->SetActive(!isClosed);
    raceOver->object->SetActive(isClosed);
    object->SetActive(true);
}

void ShowRaceScreen::ShowOpenRace() {
    entry->SetRace(currentRace);
    raceInformation->ShowOngoingRace(currentRace);
    raceTimes->SetToRace(currentRace);
    ShowQualifiedCars();
    if (MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::SELECTCAR))
        TooltipsHandler::ShowTooltip(Localized("onboarding_racecar"), *raceInformation->selectCarButton)
            .SetAnchor(ToolTipAnchor::TOP)
            .SetDelay(0.5f)
            .SetOffset(352) // above what it advises to look at
            .Start();
}

static std::vector<float> LeadersOf(const MVRace& race) {
    std::vector<float> times;
    for (auto& entrant : race.participants | std::views::take(2)) times.push_back(entrant->GetRaceTime());
    return times;
}

void ShowRaceScreen::RefreshTimes() {
    if (!currentRace) return;
    Ptr<MVRace> listed = MVManagers::Backend().races->GetRace(currentRace->gsID());
    if (currentScreen == RACEOVER || !listed || listed == currentRace) return;
    bool hasNewLeaders = LeadersOf(*listed) != LeadersOf(*currentRace);
    currentRace = listed;
    entry->SetRace(listed);
    raceInformation->ShowOngoingRace(listed);
    raceTimes->SetToRace(listed);
    if (!hasNewLeaders || IsBusy()) return;
    SetRaceBackground(*listed);
    stage->ShowPlayerCars(listed);
}

void ShowRaceScreen::RefreshCars() {
    CreateCarList();
    ShowQualifiedCars();
}

void ShowRaceScreen::ShowQualifiedCars() {
    auto filter = BaseCarlist::DisableFromList::FromRace(*currentRace, false);
    _amountOfQualifiedCars = BaseCarlist::GetQualifiedCars(filter);
    bool isAnyReady = BaseCarlist::GetQualifiedAndReadyCars(filter) > 0;
    _scannerBttnObj->SetActive(_amountOfQualifiedCars < (isAnyReady ? 2 : 4));
    _noQualifiedCarObj->SetActive(_amountOfQualifiedCars == 0);
}

void ShowRaceScreen::ShowClosedRace() {
    currentScreen = RACEOVER;
    MVMessage::instance->RemoveMessagesWithKey("races_closed"); // what it tells is seen here
    raceOver->ShowRaceOver(currentRace);
    // The prize is paid whether or not anybody still waits for it, so it is shown in any case.
    auto onReward = [page = raceOver, race = currentRace](const Ptr<GenericReward>& reward) {
        if (page && page->AwaitsRewardOf(*race))
            page->SetRaceReward(reward ? reward : Make<GenericReward>());
        else
            ShowRaceOverr::OpenReward(reward);
    };
    // Only the backend knows whether it has paid: the counters get the prize, or the list gets its card back.
    auto onError = [list = raceTokens](const BackendAnswer& answer) {
        MVManagers::Backend().playerLoad->UpdatePlayerDetails();
        if (list) list->CheckForUpdates();
        RequestProblem::TellBriefly(answer);
    };
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!currentRace->isOnboarding)
        return backend.races->Racelist_CollectReward(currentRace->gsID(), onReward, onError);
    backend.onboarding->CollectOnboardingReward(
        currentRace->MyToolboxID(),
        [=](const GenericReward& reward) { onReward(Make<GenericReward>(reward)); }, onError);
}

// --- Pages

void ShowRaceScreen::OnSwipe(SwipeDirection direction) {
    if (MVMessage::IsShowingPlayer() || direction == SwipeDirection::NONE || IsBusy()) return;
    bool isLeft = direction == SwipeDirection::LEFT;
    if (currentScreen == INFORMATION)
        ChangeScreen(int(isLeft ? TIMES : CARLIST));
    else if (currentScreen == (isLeft ? CARLIST : TIMES))
        ChangeScreen(int(INFORMATION));
}

void ShowRaceScreen::ChangeScreen(int newScreen) {
    if (RaceScreen(newScreen) == currentScreen || MVMessage::IsShowingMessage()) return;
    SwipableMenu::ChangeScreen(newScreen);
    SetCurrentScreenX(RaceScreen(newScreen));
    TooltipsHandler::HideTooltips();
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    if (currentScreen == TIMES) raceTimes->PopInPlayers(0);
    if (currentScreen == CARLIST) {
        ShowQualifiedCars(); // the last offer has taken the notice's place
        if (_amountOfQualifiedCars == 0) carOffer->Offer(currentRace);
    }
    screenTweening = true;
    Tweens::MoveAnchoredX(*moveScreenObj, currentScreenX, 0.2f).With(Ease::QuadOut).OnComplete([this] {
        screenTweening = false;
    });
}

void ShowRaceScreen::ChangeScreenInstant(int newScreen) {
    SwipableMenu::ChangeScreenInstant(newScreen);
    SetCurrentScreenX(RaceScreen(newScreen));
    moveScreenObj->GetRect().SetAnchoredX(currentScreenX);
    screenTweening = false;
    if (currentScreen != INFORMATION) TooltipsHandler::HideTooltips();
    if (currentScreen == TIMES) raceTimes->PopInPlayers(0.1f);
}

void ShowRaceScreen::SetCurrentScreenX(RaceScreen newScreen) {
    currentScreen = newScreen;
    currentScreenX =
        MVscreenresolutionHelper::LocalScreenWidth() * float(screenPositions.at(size_t(newScreen)));
    Tweens::Cancel(*moveScreenObj);
    Tweens::Cancel(*backgroundImage);
    backgroundImage->FadeTo(newScreen == INFORMATION ? 0 : 0.5f, 0.15f);
}

void ShowRaceScreen::UpdateSwipe() {
    SwipableMenu::UpdateSwipe();
    stage->SetRotation(moveScreenObj->GetRect().AnchoredPosition().x / 600);
}

// --- Buttons

void ShowRaceScreen::Bttn_Back() {
    if (MVMessage::IsShowingMessage() || carOffer->IsBuying()) return;
    TooltipsHandler::HideTooltips();
    if (currentScreen == TIMES || currentScreen == CARLIST) return ChangeScreen(int(INFORMATION));
    if (std::exchange(currentScreen, INFORMATION) == RACEOVER) raceTokens->IncrementRacesCollectedInARow();
    raceTokens->MoveOutRaceScreen();
}

void ShowRaceScreen::Bttn_OnSort() {
    carList->Bttn_Sort();
    MVRaceList::SaveSorting(int(carList->currentSortingType));
    carList->ScrollToHead();
    carList->RenewRows(); // a list made anew would be empty for two frames
}

void ShowRaceScreen::JumpCar(int index) {
    if (stage->ShowsCar(index)) ChangeScreen(int(TIMES));
}

void ShowRaceScreen::OnLevelUpCar(const std::string& selectedCarId) {
    if (entry->IsCommitted()) return;
    MVCarlist::showUpgradeCar = selectedCarId;
    MVCarlist::returnToRace = currentRace->gsID();
    MVRaceList::showRaceScreenOnEnable = int(CARLIST);
    MVSceneloader::instance->LoadScene(SCENES::MVCarList);
}
