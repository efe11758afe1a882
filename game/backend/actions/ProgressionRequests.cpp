#include "game/backend/actions/ProgressionRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVXPHandler.h"
#include "game/outside/SocialManager.h"

using Analysis = MVGameSparksAnalysis;

void ProgressionRequests::GetScannerSlots(Callback<> onGetSlots) {
    backend.Send({.request = BackendEvents::get_scanner_slots_2(),
                  .operation = "GetScannerSlots",
                  .onSuccess = [=, this](auto& answer) {
                      OnGetScannerSlots(answer.ScriptData()["data"]);
                      onGetSlots();
                  }});
}

void ProgressionRequests::OnGetScannerSlots(const Json& data) {
    auto slots = Records::FromJson<ScannerSlots>(data);
    if (!slots || slots->current < 0 || slots->base_slots < 0 || slots->extra < 0) return; // not all was told
    slots->collectTime = backend.GetCurrentTime();
    backend.myPlayer->scannerSlots = *slots;
    onScannerSlots.Raise();
}

void ProgressionRequests::OnGetScanStreak(const Json& data) {
    backend.myPlayer->currentStreak = data["current"].Int().value_or(0);
    backend.myPlayer->maxStreak = data["target"].Int().value_or(5);
}

void ProgressionRequests::RechargeScannerSlots(Callback<> onComplete, OnFailed onError) {
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        const Json& data = answer.ScriptData()["data"];
        float saved = (1 - backend.myPlayer->scannerSlots.current) *
                      backend.settings->scanner_slots.slot_charging_minutes;
        OnGetScannerSlots(data["scanner_slots_object"]);
        int& greens = backend.myPlayer->greens;
        greens = data["greens"].Int().value_or(data.IsObject() && !data.Has("greens") ? 0 : greens);
        int price = answer.ScriptData()["greensPrice"].Int().value_or(0);
        Analysis::PlayerDebitCurrency(Analysis::GREENS, price, greens, "recharge_scanner");
        Analysis::ScannerRefillGreens(saved);
        onComplete();
    };
    // The screen has taken the price off already.
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails();
    };
    backend.Send({.request = BackendEvents::recharge_scanner(1),
                  .operation = "RechargeScannerSlots",
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .kind = BackendCall::Wish});
}

void ProgressionRequests::MissionsGetCurrent() {
    backend.Send({.request = BackendEvents::mission_v2_get_current(),
                  .operation = "MissionsGetCurrent",
                  .onSuccess =
                      [](auto& answer) {
                          MVManagers::instance->mvMissionsManager->SetMissions(
                              Records::FromJson<MissionCollection>(answer.ScriptData()));
                      },
                  .errorLog = MVLogType::LOG});
}

void ProgressionRequests::MissionsCompletOrSkipeMission(
    const std::string& playerMissionId, bool skip,
    Callback<const std::string&, const Ptr<GenericReward>&> onComplete, OnFailed onError) {
    auto onSuccess = [=, this, payer = backend.myPlayer](const BackendAnswer& answer) {
        // A record that has come meanwhile still holds the price.
        if (skip && backend.myPlayer != payer) backend.playerLoad->UpdatePlayerDetails();
        auto& missions = *MVManagers::instance->mvMissionsManager;
        auto reward = Records::FromJson<GenericReward>(answer.ScriptData()["reward"]);
        if (reward && reward->xp) MVXPHandler::EnqueXP(*reward->xp, Localized("mission_complete"));
        missions.SetMissions(Records::FromJson<MissionCollection>(answer.ScriptData()["new_missions"]));
        missions.RemoveMission(playerMissionId);
        onComplete(playerMissionId, reward);
    };
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        if (skip) backend.playerLoad->UpdatePlayerDetails(); // its price was taken off already
    };
    backend.Send({.request = BackendEvents::mission_v2_complete_and_collect_reward(playerMissionId, skip),
                  .operation = "MissionsCompletOrSkipeMission",
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .errorLog = MVLogType::LOG,
                  .kind = BackendCall::Wish});
}

void ProgressionRequests::GetPlayerAchievements(Callback<> onComplete, OnFailed onError) {
    backend.Send({.request = BackendEvents::achievement_get_player(),
                  .operation = "GetPlayerAchievements",
                  .onSuccess =
                      [=, this](auto& answer) {
                          OnGetPlayerAchievements(answer.ScriptData());
                          onComplete();
                      },
                  .onError = onError});
}

void ProgressionRequests::OnGetPlayerAchievements(const Json& data) {
    auto achievements = Records::FromJson<PlayerAchievements>(data);
    if (!achievements) return;
    MVManagers::instance->mvAchievementManager->SetPlayerAchievements(achievements);
    for (auto& achievement : achievements->playerAchievements)
        SocialManager::SetAchievementProgress(achievement->achievement_id, achievement->GetCounter());
}

void ProgressionRequests::FrontEndAchievementSetValue(AchievementCategory parm, int value) {
    backend.Send({.request = BackendEvents::achievement_frontend_parm_value(std::string(NameOf(parm)), value),
                  .operation = "FrontEndAchievementSetValue"});
}

void ProgressionRequests::CollectAchievementGoal(const Guid& achievementId, const Guid& goalId,
                                                 OnReward onComplete, OnFailed onError) {
    backend.Send({.request = BackendEvents::achievement_collect_goal(achievementId.ToText(), goalId.ToText()),
                  .operation = "CollectAchievementGoal",
                  .onSuccess =
                      [=](auto& answer) {
                          onComplete(Records::FromJson<GenericReward>(answer.ScriptData()["reward"]));
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish});
}

void ProgressionRequests::ClaimDriverProgressionStep(int step, int reward, OnFailed onError) {
    backend.Send(
        {.request = BackendEvents::collect_driver_progression_step(step, reward),
         .operation = "ClaimDriverProgressionStep",
         .onSuccess = [=, this](auto& answer) { OnClaimed(answer.ScriptData(), step, reward, false); },
         .onError = WhenNotClaimed(onError),
         .kind = BackendCall::Wish});
}

void ProgressionRequests::ClaimDriverProgressionLevel(int step, int reward, OnFailed onError) {
    backend.Send(
        {.request = BackendEvents::collect_driver_progression_level(step, reward),
         .operation = "ClaimDriverProgressionLevel",
         .onSuccess = [=, this](auto& answer) { OnClaimed(answer.ScriptData(), step, reward, true); },
         .onError = WhenNotClaimed(onError),
         .kind = BackendCall::Wish});
}

void ProgressionRequests::OnClaimed(const Json& data, int step, int reward, bool isLevel) {
    auto claimed = Records::FromJson<DriverProgressionStep>(data);
    if (!claimed) return;
    for (auto& part : claimed->rewards) Analysis::CreditPlayerDriverProgressionReward(part);
    PlayerDriverProgressionLevel& progression = *backend.myPlayer->driver_progression;
    if (isLevel)
        progression.RemoveUnclaimedLevelReward(step, reward);
    else
        progression.RemoveUnclaimedStepReward(step, reward);
    onClaimed.Raise({step, reward, isLevel, claimed->rewards});
}

void ProgressionRequests::ClaimDriverProgressionAll(OnFailed onError) {
    backend.Send({.request = BackendEvents::collect_driver_progression_all(),
                  .operation = "ClaimDriverProgressionAll",
                  .onSuccess = [this](auto& answer) { OnClaimedAll(answer.ScriptData()["data"]); },
                  .onError = WhenNotClaimed(onError),
                  .kind = BackendCall::Wish});
}

void ProgressionRequests::OnClaimedAll(const Json& data) {
    backend.playerLoad->FallBehind(); // the load that follows the track may have come before this answer
    PlayerDriverProgressionLevel& progression = *backend.myPlayer->driver_progression;
    progression.unclaimedLevelRewards.clear();
    progression.unclaimedSteps.clear();
    auto claimed = Records::FromJson<DriverProgressionClaimAllReward>(data);
    if (!claimed) return;
    for (auto* rewards : {&claimed->levelRewards, &claimed->stepRewards})
        for (auto& part : *rewards) Analysis::CreditPlayerDriverProgressionReward(part);
    onClaimedAll.Raise(*claimed);
}

// Its button looks collected, and the answer may only be lost: the record tells what holds.
BackendCall::Handler ProgressionRequests::WhenNotClaimed(const OnFailed& onError) const {
    return [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails();
    };
}

void ProgressionRequests::ResetDriverProgression() {
    backend.Send({.request = BackendEvents::reset_driver_progression(),
                  .operation = "ResetDriverProgression",
                  .onSuccess =
                      [this](auto&) {
                          MVDebug::Log("Reset driver progression now", MVLogType::GS);
                          backend.playerLoad->UpdatePlayerDetails();
                          highestLoadedLevelSent = -1;
                      },
                  .errorLog = MVLogType::NONE});
}
