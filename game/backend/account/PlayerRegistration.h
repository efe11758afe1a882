#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

// Tells the backend what it should know of the player and the device.
class PlayerRegistration : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // By which the backend can reach the device; once a run, and again when another player signs in.
    void SendPushIDToGamesparks();
    void GotiOSPushPermission();
    // Which notifications the player wants, as bits.
    void GetSaveNotificationMask(int mask);
    // "en"; all that is loaded comes again in this language.
    void SetGameSparksLanguage(const std::string& newLanguage);
    // The error is "NotUnique", "Profanity", "lost", "error", or empty without a connection.
    void UpdatePlayerDisplayname(const std::string& newDisplayname, bool firstSet, bool updatePlayer,
                                 Callback<> onComplete, Callback<const std::string&> onError);
    void AddGameVersion(int gameversion);
    // Once for each player and model.
    void PossiblyAddPlayerDeviceToGameSparks();

private:
    bool ShouldDeviceBeAddedToGameSparks() const;
    void MarkDeviceAsAddedToGameSparks() const;
    std::string DeviceKey() const;

    std::string knowsPushID; // the account that was told it
};
