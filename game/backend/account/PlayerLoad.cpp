#include "game/backend/account/PlayerLoad.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/account/SignInRequests.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/StringExtensions.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/player/FriendLists.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/MVXPHandler.h"
#include "game/outside/FacebookHandler.h"
#include "game/outside/FirebaseInit.h"
#include "game/outside/NativeSettingsManager.h"
#include "game/outside/PushNotificationManager.h"
#include "game/outside/SocialManager.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"
#include <algorithm>

void PlayerLoad::UpdatePlayerDetails(Callback<> onComplete, Callback<> onError) {
    MVDebug::Log("UpdatePlayerDetails called.", MVLogType::GS);
    bool withCars = std::exchange(isBehind, false);
    float inboxDelay = backend.settings->setFromGamesparks ? 0 : 1;
    backend.settingsLoad->UpdateSettings();

    auto onFailed = [=, this](const BackendAnswer&) {
        FallBehind(); // what it was to bring is still missing
        onError();
    };
    backend.Send(
        {.request = BackendRequest("AccountDetailsRequest"),
         .operation = "UpdatePlayerDetails",
         .onSend = [this](auto& request) { request.scriptData = WhatIsWanted(); },
         .onSuccess = [=, this](auto& answer) { OnAccountDetails(answer, withCars, inboxDelay, onComplete); },
         .onError = onFailed,
         .kind = onComplete && !onError ? BackendCall::Sure : BackendCall::Plain});
    backend.registration->SendPushIDToGamesparks();
}

void PlayerLoad::UpdateWithCars(Callback<> onComplete, Callback<> onError) {
    FallBehind();
    UpdatePlayerDetails(std::move(onComplete), std::move(onError));
}

void PlayerLoad::CatchUp() {
    if (isBehind) UpdatePlayerDetails();
}

Json PlayerLoad::WhatIsWanted() {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    Json wanted{{"appver", version.buildNumber},
                {"appvermajor", version.gameVersionMajor},
                {"appverminor", version.gameVersionMinor},
                {"appverpatch", version.gameVersionPatch},
                {"scannerslots", true},
                {"missionsv2", true},
                {"carscanstreak", true}};
    // Asked for only while it is missing.
    if (!backend.myPlayerStats || backend.myPlayerStats->player_id.empty()) wanted["playerstats"] = true;
    if (!MVManagers::instance->mvAchievementManager->LastSetPlayerAchievements)
        wanted["playerachievements"] = true;
    if (!FriendLists::setFromGameSparks) wanted["playerfriends"] = true;
    if (knowsLanguage != Services::Backend().UserId())
        wanted["language"] = LocalizationManager::currentLanguageLc();
    return wanted;
}

// A saved password may be the only way into another account: one that has none doesn't take its place.
static void SaveSignIn(const GSPlayer& player) {
    bool isOfAnother =
        !SavedSignIn::SavedPassword().empty() && SavedSignIn::SavedUsername() != player.userName;
    if (isOfAnother && player.private_password.empty()) return;
    SavedSignIn::SetSavedUsername(player.userName);
    SavedSignIn::SetSavedPassword(player.private_password);
}

// An unreadable answer leaves what is known of the player.
static Ptr<GSPlayer> ReadPlayer(const BackendAnswer& answer, const Ptr<GSPlayer>& former) {
    auto player = Records::FromJson<GSPlayer>(answer.ScriptData());
    if (player) {
        SaveSignIn(*player);
    } else {
        player = former ? Make<GSPlayer>(*former) : Make<GSPlayer>();
        player->authentications.clear(); // what follows fills both anew
        player->virtualGoods.clear();
    }
    player->player_id = Services::Backend().UserId();
    player->displayName = answer["displayName"].Text().value_or("");
    player->locationString = answer["location"]["country"].Text().value_or("");
    return player;
}

static void TellServices(const GSPlayer& player) {
    FirebaseInit::CheckPlayerID(player.player_id);
    MVManagers::instance->NativeSettingsManager->SetPlayerId(
        StringExtensions::IsBlank(player.uuid) ? player.player_id : player.uuid);
    MVDebug::SetNativeAPILoggingEnabled(!player.player_debug.can_open_debug &&
                                        !GameVersionHelper::GetVersionHelper().isDevelopment);
}

void PlayerLoad::OnAccountDetails(const BackendAnswer& answer, bool withCars, float inboxDelay,
                                  const Callback<>& onComplete) {
    std::string playerId = Services::Backend().UserId();
    if (answer["userId"].Text().value_or(playerId) != playerId) return; // has signed out meanwhile
    knowsLanguage = playerId;
    const Json& data = answer.ScriptData();
    if (data.Has("gstime")) backend.SetServerTime(data["gstime"].Int64());

    Ptr<GSPlayer> former = backend.myPlayer;
    if (former && former->player_id != playerId) former = nullptr;
    Ptr<GSPlayer> player = backend.myPlayer = ReadPlayer(answer, former);
    TellServices(*player);
    if (StopBannedPlayer(*player)) return;

    KeepWhatIsShown(former.Get(), *player);
    ReadLogins(answer, *player);
    ReadBalances(answer, former.Get(), *player);
    constexpr int MostOfAGood = 100; // a higher number is a mistake that would fill the memory
    for (auto& [code, amount] : answer["virtualGoods"].Members())
        for (int i = std::min(amount.Int().value_or(0), MostOfAGood); i > 0; --i)
            player->virtualGoods.push_back(code);
    backend.onboarding->OnGetOnboarding(data["onboarding_2"]);
    ReadInventory(data, bool(former));
    Services::CrashReports().SetMetadata("player_id", player->player_id);
    Services::CrashReports().SetMetadata("live_build", "true");
    Log::Guarded("the new player record", [&] { onRecord.Raise(); });
    HandOn(data);
    if (withCars) backend.cars->GetCarListForSure();
    backend.inbox->LoadWhenOld(inboxDelay);

    player->updateTime = Clock::RealSeconds();
    onComplete();
    ReportProgress(*player);
    Services::Backend().tracesMessages = player->player_debug.can_open_debug || Services::Backend().isPreview;
    player->setFromGamesparks = true;
    RegisterGame(*player);
    Log::Guarded("the loaded player", [&] { onLoaded.Raise(); });
    Log::Guarded("achievement changes", [&] { CheckForAchievements(data); });
    Log::Guarded("missions", [&] { CheckForMissions(data); });
}

bool PlayerLoad::StopBannedPlayer(GSPlayer& player) {
    if (!player.player_ban || !player.player_ban->is_banned) return false;
    player.player_ban->displayName = player.PlayerDisplayName();
    KillSwitch::playerBanned = player.player_ban;
    backend.killSwitch->EndPlay(KillSwitchState::BANNED);
    return true;
}

void PlayerLoad::KeepWhatIsShown(const GSPlayer* former, GSPlayer& player) {
    backend.savedPlayerProgressionLevel = nullptr;
    if (!former) return;
    player.scannerSlots = former->scannerSlots;
    player.currentStreak = former->currentStreak;
    if (!MVXPHandler::HasTempXP() || !former->setFromGamesparks || !former->driver_progression) return;
    backend.savedPlayerProgressionLevel = player.driver_progression;
    player.driver_progression = former->driver_progression;
}

void PlayerLoad::SetSavedPlayerProgression() {
    if (backend.savedPlayerProgressionLevel) {
        backend.myPlayer->driver_progression = backend.savedPlayerProgressionLevel;
        onProgressionShown.Raise();
    }
    MVXPHandler::ClearAll();
    backend.savedPlayerProgressionLevel = nullptr;
}

void PlayerLoad::ReadLogins(const BackendAnswer& answer, GSPlayer& player) {
    const Json& ids = answer["externalIds"];
    for (const EnumName& system : NamesOf(ExternalAuthentication()))
        if (ids.Has(system.name))
            player.authentications.push_back(
                {ExternalAuthentication(system.value), ids[system.name].Text().value_or("")});
    for (const Json& status : answer.ScriptData()["socialStatus"].Items())
        for (auto& login : player.authentications)
            if (status["systemId"] == Json(NameOf(login.systemId)))
                login.active = status["active"].Bool().value_or(true);
    player.facebook = ids["FB"].Text().value_or("");
    if (player.IsConnectedToFacebook()) FacebookHandler::SignInFacebookUserFromToken(player.facebook);
    LinkNativeLogin(player);
}

// Once, and only to an account that has none yet.
void PlayerLoad::LinkNativeLogin(const GSPlayer& player) {
    bool canLink = !player.GetNativeAuthentication() && SavedSignIn::AutomaticLinkNative();
    if (canLink && !SocialManager::IsAuthenticated()) return;
    SavedSignIn::SetAutomaticLinkNative(false);
    if (!canLink) return;
    backend.WaitForThrottled(
        [this, id = player.player_id] {
            if (backend.GetMyPlayerGSID() != id) return;
            MVDebug::Log("Try connect native social.", MVLogType::SOCIAL);
            backend.signIn->ConnectNativeSocial(false, true, false, {}, {});
        },
        5);
}

void PlayerLoad::ReadBalances(const BackendAnswer& answer, const GSPlayer* former, GSPlayer& player) {
    const Json& currencies = answer["currencies"];
    // The backend may leave out what the player has nothing of.
    auto read = [&](const char* key, int GSPlayer::* balance) {
        bool isLeftOut = currencies.IsObject() && !currencies.Has(key);
        player.*balance = currencies[key].Int().value_or(former && !isLeftOut ? former->*balance : 0);
    };
    read("xp", &GSPlayer::xp);
    read("greens", &GSPlayer::greens);
    read("tools", &GSPlayer::tools);
    read("slots", &GSPlayer::slots);
    player.parts_wallet = answer.ScriptData()["parts_wallet"];
    if (!former) return;
    if (!player.driver_progression) player.driver_progression = former->driver_progression;
    if (!player.parts_wallet.IsObject()) player.parts_wallet = former->parts_wallet;
    for (auto& [unicar, amount] : player.parts_wallet.EditMembers())
        if (!amount.IsNumber()) amount = former->GetPartsForCar(unicar);
}

void PlayerLoad::ReadInventory(const Json& data, bool isSamePlayer) {
    const Json& items = data["inventory"];
    if (isSamePlayer && !items.IsObject()) return;
    auto& inventory = *MVManagers::instance->mvPlayerinventory;
    auto former = std::exchange(inventory.playerInventory, {});
    for (auto& [key, amount] : items.Members())
        if (int held = amount.Int().value_or(isSamePlayer ? former[key] : 0))
            inventory.playerInventory[key] = held;
    inventory.UpdatePlayerCategories();
}

// What one of them can't use must not stop the others.
void PlayerLoad::HandOn(const Json& data) {
    auto handOn = [&](const char* key, const std::function<void()>& action) {
        if (data.Has(key)) Log::Guarded(key, action);
    };
    handOn("scannerslots", [&] { backend.progression->OnGetScannerSlots(data["scannerslots"]); });
    // The day's first scan counts on from the former streak, once it is shown.
    if (!MVXPHandler::HasTempXP())
        handOn("scanstreak", [&] { backend.progression->OnGetScanStreak(data["scanstreak"]); });
    handOn("playerstats", [&] { backend.social->OnGetPlayerStats(data["playerstats"]); });
    handOn("playerAchievements", [&] {
        if (backend.settings->achievements.isEnabled()) backend.progression->OnGetPlayerAchievements(data);
    });
    handOn("friendsList", [&] {
        if (data.Has("receivedPending") && data.Has("sendPending")) backend.social->OnGetFriendsList(data);
    });
    if (auto mask = data["notification_mask"].Int())
        MVManagers::instance->PushNotificationManager->SetPushNotificationChannelMask(*mask);
}

void PlayerLoad::ReportProgress(const GSPlayer& player) {
    using Analysis = MVGameSparksAnalysis;
    Analysis::SetPlayerConnectedToFacebook(player.IsConnectedToFacebook());
    Analysis::SetPlayerGreens(player.greens);
    Analysis::SetPlayerTools(player.tools);
    Analysis::SetPlayerSlots(player.slots);
    Analysis::SetPlayerScanStreak(player.currentStreak);
    if (player.driver_progression) {
        Analysis::SetPlayerDriverProgressionLevel(player.driver_progression->GetRawLevel());
        Analysis::SetPlayerXP(player.driver_progression->xp);
    }
    if (player.race_performance) {
        Analysis::SetDivsion(player.race_performance->score_rank);
        Analysis::SetDivsionScore(int(player.race_performance->p_score));
    }
}

void PlayerLoad::RegisterGame(const GSPlayer& player) {
    int build = GameVersionHelper::GetVersionHelper().buildNumber;
    if (player.gameversions.empty() || player.gameversions.front().version < float(build)) {
        backend.registration->AddGameVersion(build);
        onNewVersion.Raise();
    }
    backend.registration->PossiblyAddPlayerDeviceToGameSparks();
}

void PlayerLoad::CheckForAchievements(const Json& scriptData) {
    std::vector<Ptr<AchievementChanges>> list;
    for (const Json& change : scriptData["global_achievementChanges"].Items())
        if (auto record = Records::FromJson<AchievementChanges>(change)) list.push_back(record);
    onAchievementChanges.Raise(list);
}

void PlayerLoad::CheckForMissions(const Json& scriptData) {
    MVManagers::instance->mvMissionsManager->SetMissions(
        Records::FromJson<MissionCollection>(scriptData["missions"]));
}
