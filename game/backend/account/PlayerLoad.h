#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

class BackendAnswer;
class Json;
struct GSPlayer;

// Loads the signed-in player, and hands everybody what concerns them.
class PlayerLoad : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    Event<> onLoaded; // a new record is in place, and complete

    // After a sign-in, and after whatever changes the player at the backend. onComplete runs once the new
    // record is in place. For whoever waits without an onError it is asked again when no answer comes.
    void UpdatePlayerDetails(Callback<> onComplete = {}, Callback<> onError = {});
    // The backend may have done the work of a request whose answer is lost: the next load brings the cars
    // too, and CatchUp starts one if nobody else has.
    void OnAnswerLost() { mayBeBehind = true; }
    void CatchUp();
    // Shows the driver progression that waited for the XP on screen to count up.
    void SetSavedPlayerProgression();

private:
    Json WhatIsWanted();
    void OnAccountDetails(const BackendAnswer& answer, float inboxDelay, const Callback<>& onComplete);
    bool StopBannedPlayer(GSPlayer& player);
    void KeepWhatIsShown(const GSPlayer* former, GSPlayer& player);
    void ReadLogins(const BackendAnswer& answer, GSPlayer& player);
    void LinkNativeLogin(const GSPlayer& player);
    // A balance that the answer lacks stays as it was.
    static void ReadBalances(const BackendAnswer& answer, const GSPlayer* former, GSPlayer& player);
    static void ReadInventory(const Json& items, bool isSamePlayer);
    static void TellScreens(const GSPlayer& player);
    void HandOn(const Json& data);
    static void ReportProgress(const GSPlayer& player);
    void RegisterGame(const GSPlayer& player);
    static void CheckForAchievements(const Json& scriptData);
    static void CheckForMissions(const Json& scriptData);

    bool hasSentLanguage = false, mayBeBehind = false;
};
