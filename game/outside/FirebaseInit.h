#pragma once
#include "engine/scene/Component.h"

// Prepares the analytics service.
class FirebaseInit : public Component {
public:
    static inline Ref<FirebaseInit> instance;

    static void SetAutoLogAppEvents(bool set);
    static void SetFirebaseSessionTimeout(int minutes);
    // Names the player to the service, once for each new one.
    static void CheckPlayerID(const std::string& playerID);

    static inline std::string lastPlayerID;
    std::string dependencyStatus =
        "UnavailableOther"; // until the service has looked; it doesn't in development

    void OnCreated() override;
    void OnStarted() override;
};
