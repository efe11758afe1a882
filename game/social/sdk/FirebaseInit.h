#pragma once
#include <string>

// Prepares the analytics service.
class FirebaseInit {
public:
    static void SetAutoLogAppEvents(bool set);
    static void SetFirebaseSessionTimeout(int minutes);
    // Names the player to the service, once for each new one.
    static void CheckPlayerID(const std::string& playerID);

    static inline std::string lastPlayerID;
};
