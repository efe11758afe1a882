#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>
#include <vector>

class BackendAnswer;
class Json;
struct AchievementChanges;
struct GSPlayer;

// Loads the signed-in player, and hands everybody what concerns them.
class PlayerLoad : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    Event<> onRecord; // a new record is in place; what comes with it is still handed on
    Event<> onLoaded; // it is complete
    Event<> onProgressionShown;
    Event<> onNewVersion; // newer than the player's last one, or the first
    Event<const std::vector<Ptr<AchievementChanges>>&> onAchievementChanges;

    // After a sign-in, and after whatever changes the player at the backend. onComplete runs once the new
    // record is in place. For whoever waits without an onError it is asked again until it succeeds.
    void UpdatePlayerDetails(Callback<> onComplete = {}, Callback<> onError = {});
    void UpdateWithCars(Callback<> onComplete = {}, Callback<> onError = {});
    // The backend may know more than the game: of cars, or the work of a request whose answer is lost. The
    // next load brings the cars too, and CatchUp starts one if nobody else has.
    void FallBehind() { isBehind = true; }
    bool IsBehind() const { return isBehind; }
    void CatchUp();
    // Shows the driver progression that waited for the XP on screen to count up.
    void SetSavedPlayerProgression();

private:
    Json WhatIsWanted();
    void OnAccountDetails(const BackendAnswer& answer, bool withCars, float inboxDelay,
                          const Callback<>& onComplete);
    bool StopBannedPlayer(GSPlayer& player);
    void KeepWhatIsShown(const GSPlayer* former, GSPlayer& player);
    void ReadLogins(const BackendAnswer& answer, GSPlayer& player);
    void LinkNativeLogin(const GSPlayer& player);
    // What can't be read stays as it was.
    static void ReadBalances(const BackendAnswer& answer, const GSPlayer* former, GSPlayer& player);
    static void ReadInventory(const Json& data, bool isSamePlayer);
    void HandOn(const Json& data);
    static void ReportProgress(const GSPlayer& player);
    void RegisterGame(const GSPlayer& player);
    void CheckForAchievements(const Json& scriptData);
    static void CheckForMissions(const Json& scriptData);

    std::string knowsLanguage; // the account that was told it
    bool isBehind = true;
};
