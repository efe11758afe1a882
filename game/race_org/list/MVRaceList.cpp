#include "game/race_org/list/MVRaceList.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/races/DivisionChange.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/RaceGroup.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/garage/list/BaseCarlist.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/LocalTimes.h"
#include "game/race_org/divisions/DivisionHeader.h"
#include "game/race_org/divisions/DivisionPoints.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/race_org/list/RaceCards.h"
#include "game/race_org/list/SpecialRaceBanner.h"
#include "game/race_org/screen/RaceEntry.h"
#include "game/race_org/screen/ShowRaceScreen.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include <algorithm>

REGISTER_COMPONENT(MVRaceList);

static const std::string LocalTimesFile = "localTimes.dat", LocalTimesOwnerKey = "local_times_owner",
                         SortingKey = "mvracetokens_sorting";
static constexpr float ListFadeTime = 0.1f;
static constexpr float RestAfterRequest = 5; // seconds in which nothing asks for the list by itself

static bool IsSecondRaceDue() {
    return MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::SECONDRACE;
}

static void TellDebugHeader(const MVRace& race) {
    MVDebug::SetToolbarHeader("Race: " + race.name, "race", race.gsID());
}

void MVRaceList::OnCreated() {
    instance = this;
    if (!MVManagers::instance) return; // the scene is run alone
    MVManagers::instance->onReturnFromPause.Add(this, [this](double absence) { OnPauseReturn(absence); });
    MVManagers::instance->onReconnect.Add(this, [this] { OnReconnect(); });
    RaceRequests& races = *MVManagers::Backend().races;
    races.onRacesLoaded.Add(this, [this] { OnRacesLoaded(); });
    races.onDivisionChange.Add(this, [this](const DivisionChange& change) { AddToDivisionAdd(change); });
    header->onRankChanged.Add(this, [this] {
        if (!loadingObj->IsActive()) SetUpCanvas(); // the cards wear the division's colours
    });
}

void MVRaceList::OnStarted() {
    if (!MVManagers::instance) return;
    UpdateMyRank();
    BaseCarlist& carList = *raceScreen->carList;
    carList.CreatePool();
    carList.SetSortingMethod(
        BaseCarlist::SortTypes(Preferences::GetInt(SortingKey, int(BaseCarlist::SortTypes::TOPSPEED))));
    carList.SetSortingBttnIcon();

    std::string raceID = std::exchange(showRaceIDOnEnable, "");
    int page = std::exchange(showRaceScreenOnEnable, 0);
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!raceID.empty() && backend.races->GetRace(raceID)) return Reopen(raceID, page);
    if (!backend.IsOnlineAndConnected()) backend.ShowCurrentlyNotConnectedMessage();
    RequestList();
}

void MVRaceList::Reopen(const std::string& raceID, int page) {
    bool isClosed = MVManagers::Backend().races->GetRace(raceID)->is_closed;
    bool isShown = ShowRace(raceID, true, isClosed, page);
    SetUpCanvas();
    if (isShown && isClosed) DeleteRace(raceID);
    StartWatch();
}

void MVRaceList::OnDestroyed() { TooltipsHandler::HideTooltips(); }

void MVRaceList::SaveSorting(int sorting) { Preferences::SetInt(SortingKey, sorting); }

void MVRaceList::Bttn_GoToScanner() { MVSceneloader::instance->LoadScene(SCENES::MVCamera); }

void MVRaceList::Bttn_RankInfo() { MVSceneloader::instance->LoadSceneDisableBack(SCENES::MVRacegroups); }

// --- Keeping the list fresh

void MVRaceList::CheckForUpdates() {
    if (!isRequestOut) RequestList();
}

void MVRaceList::RequestList() {
    Stop(connectionWait);
    isRequestOut = true;
    shouldCheckForUpdate = false;
    loadingObj->SetActive(true);
    auto onAnswer =
        listRequest.Only(this, [this](bool hasList) { hasList ? OnUpdateRaceList() : OnError(); });
    MVManagers::Backend().races->Racelist_Get([=] { onAnswer(true); }, [=] { onAnswer(false); }, false);
}

void MVRaceList::OnUpdateRaceList() {
    isRequestOut = false;
    lastAnswer = MVManagers::Backend().GetCurrentTime();
    StartWatch();
}

// Also for others, and for news.
void MVRaceList::OnRacesLoaded() {
    if (!isRequestOut) SetUpCanvas();
    // Until a race has opened, its screen holds the last one.
    if (_isShowingRace && !opening.IsRunning()) raceScreen->RefreshTimes();
}

// Without another try a newcomer, who has no way back, would wait for ever.
void MVRaceList::OnError() {
    isRequestOut = false;
    MVManagers::Backend().ShowCurrentlyNotConnectedMessage();
    RequestWhenConnected(RestAfterRequest);
}

void MVRaceList::StartWatch() {
    shouldCheckForUpdate = true;
    lastUpdate = Clock::Time() + RestAfterRequest;
}

void MVRaceList::OnUpdate() {
    if (!shouldCheckForUpdate || Clock::Time() <= lastUpdate + 1) return;
    lastUpdate = Clock::Time();
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (std::ranges::any_of(backend.races->PlayerRaceList(),
                            [&](auto& race) { return HasNewlyEnded(*race); }))
        return CheckForUpdates();
    // The banner has counted down: its race is in the list already, and only hidden.
    if (auto& start = cards->Specials().nextStart; start && *start < backend.GetCurrentTime()) SetUpCanvas();
}

bool MVRaceList::HasNewlyEnded(const MVRace& race) const {
    // The backend's list closes a scripted race as soon as it is asked, so its card is what tells.
    if (race.isOnboarding) return race.is_closed && cards->ShowsAsOpen(race.gsID());
    // For minutes after its end a race stays open for those who are still driving.
    constexpr double RestWhileClosing = 30;
    DateTime now = MVManagers::Backend().GetCurrentTime();
    bool isClosing = lastAnswer && race.DT_raceEndTime < *lastAnswer;
    return !race.is_closed && race.DT_raceEndTime < now &&
           (!isClosing || (now - *lastAnswer).TotalSeconds() > RestWhileClosing);
}

void MVRaceList::OnReconnect() {
    if (!lastPauseReturn || Clock::RealSeconds() > *lastPauseReturn + RestAfterRequest) OnPauseReturn(0);
}

// Who has only looked at another window goes on where he was, while the list is fetched behind that.
void MVRaceList::OnPauseReturn(double absence) {
    constexpr double LongAbsence = 60;
    if (inCommercial) return;
    lastPauseReturn = Clock::RealSeconds();
    if (absence < LongAbsence || (_isShowingRace && raceScreen->IsBusy())) {
        if (!messageWait.IsRunning()) RequestWhenConnected(0);
        return;
    }
    if (MVMessage::IsShowingMessage()) {
        // A toolbox hands out its content as it is tapped through.
        if (!MVMessage::IsShowingToolbox()) MVMessage::instance->HideMessageBackBttn();
        if (!messageWait.IsRunning()) messageWait = Start(WaitForMessageIE(absence));
        return;
    }
    loadingObj->SetActive(true);
    cards->Clear();
    shouldCheckForUpdate = false;
    RequestWhenConnected(0);
    if (!_isShowingRace) return;
    raceScreen->ChangeScreenInstant(int(ShowRaceScreen::RaceScreen::INFORMATION));
    MoveOutRaceScreen();
}

Routine MVRaceList::WaitForMessageIE(double absence) {
    co_await Until{[] { return !MVMessage::IsShowingMessage(); }};
    OnPauseReturn(absence);
}

void MVRaceList::RequestWhenConnected(float leastWait) {
    Stop(connectionWait);
    connectionWait = Start(WaitForConnectionIE(leastWait));
}

Routine MVRaceList::WaitForConnectionIE(float leastWait) {
    co_await Seconds(leastWait);
    co_await Until{[] { return MVManagers::Backend().IsOnlineAndConnected(); }};
    lastPauseReturn = Clock::RealSeconds(); // the news of this connection is no reason to ask again
    connectionWait = {};
    RequestList();
}

// --- What is shown

void MVRaceList::SetUpCanvas() {
    loadingObj->SetActive(false);
    UpdateMyRank();
    auto races = MVManagers::Backend().races->PlayerRaceList();
    cards->Build(races, RaceGroup::OfRank(RaceHelpers::MyRank()));
    banner->SetTo(cards->Specials());
    if (_isShowingRace) return;
    if (!races.empty()) TellDebugHeader(*races.front());
    ShowHints();
}

void MVRaceList::UpdateMyRank() {
    if (!points->IsPlaying()) header->UpdateMyRank();
}

void MVRaceList::AddToDivisionAdd(const DivisionChange& change) {
    points->AddToDivisionAdd(change);
    if (!_isShowingRace) Start(ShowDivisionChangeIE());
}

// The prize comes first.
Routine MVRaceList::ShowDivisionChangeIE() {
    co_await Seconds(0.5);
    co_await Until{
        [] { return !MVMessage::IsShowingMessage() && MVMessage::instance->MessageQueue().empty(); }};
    if (!_isShowingRace) points->ShowAddDivision();
}
bool MVRaceList::IsThereADivisionChange() const { return points->IsThereADivisionChange(); }

void MVRaceList::ShowHints() {
    Stop(hints);
    hints = Start(ShowHintsIE());
}

// A message takes the hint with it when it goes, and most hints are given only once.
Routine MVRaceList::ShowHintsIE() {
    co_await Until{[this] {
        return MVMessage::instance->MessageQueue().empty() && !MVMessage::IsShowingMessage() &&
               !points->IsPlaying();
    }};
    if (_isShowingRace || loadingObj->IsActive()) co_return;
    if (IsSecondRaceDue())
        cards->ShowBelowFirst(TooltipsHandler::ShowTooltip(Localized("onboarding_startrace"), *onboardingRT)
                                  .SetAnchor(ToolTipAnchor::BUTTOM)
                                  .SetOffset(130)
                                  .SetDelay(0.3f)
                                  .SetFollowTargetPosition(true, false));
    cards->ShowRaceTimePopup();
}

// --- One race

bool MVRaceList::ShowRace(const std::string& raceID, bool instant, bool isRaceClosed, int page) {
    Ptr<MVRace> race = MVManagers::Backend().races->GetRace(raceID);
    if (_isShowingRace || !race) return false;
    if (!race->is_closed && raceID == ScriptedRaces::SecondId && IsSecondRaceDue()) {
        DizivUzerController::HandOver(race, MVOnboarding::GetOnboardingCar());
        MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer);
        return false;
    }
    if (!isRaceClosed && !RaceEntry::FindOpenRace(*race)) return false;
    _isShowingRace = true;
    currentRaceTag = race->GetTag();
    TellDebugHeader(*race);
    Tweens::Cancel(*canvasGroup); // it may still be on its way back from the last race
    opening = Start(OpenRaceIE(race, instant, isRaceClosed, page));
    return true;
}

// The work is spread over frames, and done behind the list.
Routine MVRaceList::OpenRaceIE(Ptr<MVRace> race, bool instant, bool isRaceClosed, int page) {
    if (!isRaceClosed) raceScreen->CarListSetToRace(*race);
    raceScreen->SetRaceBackground(*race);
    directionalLight->SetActive(false);
    banner->SetFilmed(false);
    co_await NextFrame{};
    raceScreen->ShowRace(race, isRaceClosed);
    if (!isRaceClosed) raceScreen->ChangeScreenInstant(page);
    co_await NextFrame{};
    raceScreen->RefreshTimes(); // the list may have been renewed since
    MoveInRaceScreen(instant);
}

void MVRaceList::MoveInRaceScreen(bool instant) {
    canvasGroup->SetTakesInput(false);
    canvasGroup->FadeTo(0, instant ? 0 : ListFadeTime);
    MVSceneloader::instance->ShowBackButton(false);
}

void MVRaceList::MoveOutRaceScreen() {
    if (!_isShowingRace || MVMessage::IsShowingMessage()) return;
    _isShowingRace = false;
    TooltipsHandler::HideTooltips();
    Stop(opening);
    MVSceneloader::instance->ShowBackButton(true);
    points->ShowAddDivision();
    Tweens::Cancel(*canvasGroup);
    canvasGroup->FadeTo(1, ListFadeTime).OnComplete([this] { OnListIsBack(); });
}

void MVRaceList::OnListIsBack() {
    canvasGroup->SetTakesInput(true);
    directionalLight->SetActive(true);
    raceScreen->object->SetActive(false);
    raceScreen->DisableRaceBackground();
    banner->SetFilmed(true);
    ShowHints();
}

void MVRaceList::CollectReward(const std::string& raceID) {
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    if (ShowRace(raceID, false, true)) DeleteRace(raceID);
}

void MVRaceList::DeleteRace(const std::string& raceID) {
    lastPauseReturn = Clock::RealSeconds();
    MVManagers::Backend().races->RemoveRace(raceID);
    cards->Remove(raceID);
    banner->SetTo(cards->Specials());
}

void MVRaceList::IncrementRacesCollectedInARow() {
    MVManagers::Backend().progression->FrontEndAchievementSetValue(
        AchievementCategory::RaceRewardClaimedContinously, ++_racesCollectedInARow);
}

// --- The player's own times

void MVRaceList::AddLocalTime(const std::string& raceID, const std::string& carID, float raceTime) {
    if (!localTimes) localTimes = Make<LocalTimes>();
    localTimes->Add(raceID, carID, raceTime);
    SaveLocalTimes();
}

static void MoveFile(const std::string& from, const std::string& to) {
    auto content = Files::ReadBytes(from);
    if (content && Files::Write(to, *content)) Files::Delete(from);
}

// The file is that of whoever plays; those of others on this device wait beside it.
static void BringOwnLocalTimes() {
    auto fileOf = [](const std::string& player) { return "localTimes_" + player + ".dat"; };
    std::string player = MVManagers::Backend().GetMyPlayerGSID(),
                last = Preferences::GetText(LocalTimesOwnerKey);
    if (player.empty() || player == last) return;
    if (!last.empty()) MoveFile(LocalTimesFile, fileOf(last));
    MoveFile(fileOf(player), LocalTimesFile);
    Preferences::SetText(LocalTimesOwnerKey, player);
}

void MVRaceList::SaveLocalTimes() {
    BringOwnLocalTimes();
    if (localTimes) Files::WriteAside(LocalTimesFile, localTimes->ToBytes());
}

void MVRaceList::LoadLocaltimes() {
    BringOwnLocalTimes();
    if (!Files::Exists(LocalTimesFile)) return;
    localTimes = LoadHelper::CastBytesToObject<LocalTimes>(Files::ReadBytes(LocalTimesFile).value_or(""));
}

void MVRaceList::MatchLocalTimes() {
    auto listed = MVManagers::Backend().races->PlayerRaceList();
    if (listed.empty()) return;
    LoadLocaltimes();
    if (!localTimes) return;
    std::erase_if(localTimes->localTimes, [&](const LocalTimes::LocalTime& race) {
        return race.raceID.find("onboardingRace") != std::string::npos ||
               std::ranges::find(listed, race.raceID, [](auto& other) { return other->gsID(); }) ==
                   listed.end();
    });
    SaveLocalTimes();
}
