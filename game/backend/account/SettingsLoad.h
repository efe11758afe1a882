#pragma once
#include "game/backend/BackendTopic.h"

class Json;

// Keeps the settings and the collections of game data as new as the backend's.
class SettingsLoad : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // Does nothing while all is current.
    void UpdateSettings();
    // Whether the device has every collection as the backend names it.
    static bool IsUpToDate();

private:
    void OnSettings(const Json& data);
    // Fetches what is older than the backend's, one after the other.
    void CheckJsonVersions();
};
