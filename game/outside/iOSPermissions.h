#pragma once
#include <functional>

// Where the other platform asks the player for permissions. This one asks for none, and runs no action.
namespace iOSPermissions {

inline void SkAdNetworkRegister() {}
inline void AskPushNotificationsWithLevelCheck() {}
inline void AskPushNotifications(const std::function<void()>& /*onAsked*/ = {}) {}
inline void AskAppTracking(const std::function<void()>& /*onAsked*/ = {}) {}

}
