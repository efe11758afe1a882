#include "game/race_org/quick/MVQuickRace.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/quick/QuickRaceReward.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "game/ui/loading/MVSceneloader.h"
#include <algorithm>

REGISTER_COMPONENT(MVQuickRace);

static constexpr double minWaitTime = 3; // from the press to the opponent
static constexpr int randomTipAmount = 6;

// Whose race is being driven, as the game may be closed meanwhile.
static constexpr const char* UnfinishedRaceKey = "unfinishedQuickRace";
static bool isUnfinishedOfThisRun = false;

void MVQuickRace::ShowQuickRaceError(QuickRaceError error) {
    if (error == QuickRaceError::UNSENT) return; // the bar has told it
    const char* key = error == QuickRaceError::NOMATCH    ? "quickrace_error_nomatch"
                      : error == QuickRaceError::DISABLED ? "quickrace_error_disabled"
                                                          : "quickrace_error";
    MVMessage::ShowMessage(Localized("quickrace", "quickrace"), Localized("quickrace", key))
        .SetMessageIcon(MessageIcons::ALPHA)
        .AddOk()
        .EnqeueMVMessageInstance();
}

void MVQuickRace::ForgetUnfinishedRace() {
    Preferences::Delete(UnfinishedRaceKey);
    isUnfinishedOfThisRun = false;
}

void MVQuickRace::OnStarted() {
    auto player = MVManagers::MyPlayer();
    if (!player || Preferences::GetText(UnfinishedRaceKey) != player->player_id) return;
    if (!isUnfinishedOfThisRun)
        MVMessage::ShowMessage(Localized("quickrace", "quickrace"),
                               Localized("quickrace", "quickrace_closed"))
            .SetMessageIcon(MessageIcons::ALPHA)
            .AddOk()
            .EnqeueMVMessageInstance();
    ForgetUnfinishedRace();
}

void MVQuickRace::SetQuickRaceVisuals() {
    auto& settings = MVManagers::Settings()->quickrace;
    if (!settings.isEnabled()) return;
    auto& rewards = settings.quickrace_rewards;
    if (_rewards.size() != rewards.size()) DestroyAll(_rewards);
    while (_rewards.size() < rewards.size()) {
        Object& icon = _rewardTemplate->Copy(_rewardParent.Get());
        icon.SetActive(true);
        _rewards.emplace_back(icon.Get<QuickRaceReward>());
    }
    int wins = MVManagers::MyPlayer()->quickrace.dailyQuickRacesWins;
    for (size_t i = 0; i < rewards.size(); ++i) _rewards[i]->SetToReward(rewards[i], int(i) < wins);
}

void MVQuickRace::ShowQuickRaceButton(bool set) {
    if (!object->IsActiveInScene()) return;
    Tweens::Cancel(*_quickRaceOverlay);
    Tweens::MoveAnchoredY(*_quickRaceOverlay, set ? 252.2f : -300, 0.15f).With(Ease::QuadOut);
}

// --- The car's rest

Ptr<Car> MVQuickRace::FocusedCar() const { return Car::GetCarFromID(lobbyBackground->CurrentCarID()); }

void MVQuickRace::SetCarOnCooldown(const Ptr<Car>& car) {
    if (!object->IsActiveInScene()) return;
    Stop(CheckForCooldown);
    bool isResting = car && car->IsOnCooldown();
    _timeLeftUpdateUI->object->SetActive(isResting);
    if (isResting) {
        _timeLeftUpdateUI->SetToCooldown(*car);
        CheckForCooldown = Start(CheckForCooldownIE(car->carData->gsID()));
    }
    // The label makes room for the countdown.
    Object& label = *_quickRaceBttnText;
    label.GetRect().SetWidth(isResting ? 300 : 500);
    Tweens::Cancel(label);
    Tweens::Value(&label, label.GetRect().Pivot().x, isResting ? 0 : 0.5f, 0.2f,
                  [&label](float x) { label.GetRect().SetPivot({x, 0.5f}); });
    Tweens::MoveAnchoredX(label, isResting ? 20 : 270, 0.2f).With(Ease::QuadOut);
}

Routine MVQuickRace::CheckForCooldownIE(std::string carID) {
    auto isResting = [&] {
        Ptr<Car> car = Car::GetCarFromID(carID);
        return car && car->IsOnCooldown();
    };
    do co_await Seconds(1);
    while (isResting());
    CheckForCooldown = {};
    SetCarOnCooldown(FocusedCar());
}

void MVQuickRace::RemoveCooldown(const Ptr<Car>& car, bool byVideo) {
    SetCarOnCooldown(car);
    Car::RemoveCooldown(car, byVideo, WhileAlive(this, [this, id = car->carData->gsID()](bool isRemoved) {
                            SetCarOnCooldown(FocusedCar());
                            // Else it is simply ready.
                            if (isRemoved && id == lobbyBackground->CurrentCarID()) Bttn_QuickRace();
                        }));
}

// --- The search

void MVQuickRace::Bttn_QuickRace() {
    Ptr<Car> car = FocusedCar();
    if (!car || _isLoading || MVSceneloader::instance->IsLoading()) return;
    if (!MVManagers::Settings()->quickrace.isEnabled()) return;
    if (!car->IsOnCooldown()) return StartSearch();
    Car::AskRemoveCooldown(car, false,
                           {.yes = WhileAlive(this, [=, this] { RemoveCooldown(car, false); }),
                            .ad = WhileAlive(this, [=, this] { RemoveCooldown(car, true); })});
}

void MVQuickRace::StartSearch() {
    int tip = Random::Range(0, randomTipAmount);
    _quickRaceTipText->SetText(Localized("quickrace", "quickrace_tip" + std::to_string(tip)));
    ShowAsFound(false);
    SetLoading(true);
    TooltipsHandler::HideTooltips();
    MVResources::instance->SkipCountUp();
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    _quickRaceLoadStart = Clock::RealSeconds();
    currentRequestId = Guid::Random();
    ContinueIn(std::min<double>(_lastSearch + _blockWaitTime - _quickRaceLoadStart, _blockWaitTime),
               [this] { SendRequest(); });
}

void MVQuickRace::Bttn_CancelQuickRace() {
    if (!_isLoading) return;
    currentRequestId = {};
    SetCarOnCooldown(FocusedCar());
    SetLoading(false);
}

void MVQuickRace::SetLoading(bool set) {
    _isLoading = set;
    _quickRaceLoading->SetActive(set);
    _quickRaceOverlay->SetActive(!set);
    onSearch.Raise(set);
}

void MVQuickRace::ShowAsFound(bool isFound) {
    for (auto& part : {_backObj, _tipObj, _loadingObj}) part->SetActive(!isFound);
    _findingPlayerText->SetText(Localized("quickrace", isFound ? "opponent_found" : "finding_opponent"));
}

void MVQuickRace::ContinueIn(double seconds, std::function<void()> step) {
    auto whileCurrent = [step, requestID = currentRequestId] {
        if (requestID == currentRequestId) step();
    };
    MainQueue::After(int64_t(std::max(seconds, 0.0) * 1000), whileCurrent, this);
}

void MVQuickRace::SendRequest() {
    auto onError = [this, requestID = currentRequestId](QuickRaceError error) {
        if (requestID == currentRequestId) OnGetQuickRaceError(error);
    };
    _lastSearch = Clock::RealSeconds();
    MVManagers::Backend().races->QuickRace_Get(lobbyBackground->CurrentCarID(), currentRequestId,
                                               WhileAlive(this, &MVQuickRace::OnGetQuickRaceReturn),
                                               WhileAlive(this, onError));
}

void MVQuickRace::OnGetQuickRaceReturn(const Ptr<MVRace>& race, const std::string& carID,
                                       const Guid& requestID) {
    if (requestID != currentRequestId) return;
    ContinueIn(_quickRaceLoadStart + minWaitTime - Clock::RealSeconds(), [=, this] {
        ShowOpponentFound();
        ContinueIn(1, [=, this] { StartRace(race, carID); });
    });
}

void MVQuickRace::OnGetQuickRaceError(QuickRaceError error) {
    ShowQuickRaceError(error);
    Bttn_CancelQuickRace();
}

void MVQuickRace::ShowOpponentFound() {
    ShowAsFound(true);
    MVSoundManager::Play(&MVSoundManager::ss_Notification);
    Object& status = *_findingPlayerText->object;
    Tweens::Scale(status, 1.1f, 0.05f).With(Ease::QuadOut);
    Tweens::Scale(status, 1, 0.1f).Delay(0.05f).With(Ease::QuadIn);
}

void MVQuickRace::StartRace(const Ptr<MVRace>& race, const std::string& carID) {
    if (MVSceneloader::instance->IsLoading()) return; // a message has led elsewhere: the car need not rest
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (!car) return OnGetQuickRaceError(QuickRaceError::UNKNOWN);
    MVManagers::Backend().races->QuickRace_StartParticipate(carID, *race);
    auto& entrants = race->participants;
    MVDebug::Log(FillText("Quickrace on {0} with {1} participants. Scale {2}", race->track_key,
                          entrants.size(), entrants.empty() ? 1 : entrants[0]->timeMultiplier.value_or(1)),
                 MVLogType::LOG);
    Preferences::SetText(UnfinishedRaceKey, MVManagers::MyPlayer()->player_id);
    isUnfinishedOfThisRun = true;
    DizivUzerController::HandOver(race, car, DizivUzerController::RaceType::QUICK);
    MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer);
}
