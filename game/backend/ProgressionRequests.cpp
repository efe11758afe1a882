#include "game/backend/ProgressionRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/data/MVAchievementManager.h"
#include "game/scanner/MVCamera.h"
#include "game/shell/MVManagers.h"
#include "game/social/SocialManager.h"

void ProgressionRequests::OnGetScannerSlots(const Json& data) {
    auto slots = Records::FromJson<ScannerSlots>(data);
    if (!slots) return;
    slots->collectTime = backend.GetCurrentTime();
    backend.myPlayer->scannerSlots = *slots;
    if (MVCamera::instance) MVCamera::instance->UpdatePowerSlots();
}

void ProgressionRequests::OnGetScanStreak(const Json& data) {
    backend.myPlayer->currentStreak = data["current"].Int().value_or(0);
    backend.myPlayer->maxStreak = data["target"].Int().value_or(5);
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
