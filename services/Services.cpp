#include "services/Services.h"
#include "engine/core/Error.h"

// None is played yet.
template <class Service> static Service& Missing() { throw Error("an outside service was asked for before its start"); }

BackendSdk& Services::Backend() { return Missing<BackendSdk>(); }
GamesService& Services::Games() { return Missing<GamesService>(); }
SocialLogin& Services::SocialLogin() { return Missing<::SocialLogin>(); }
PushMessaging& Services::PushMessaging() { return Missing<::PushMessaging>(); }
LocalNotifications& Services::LocalNotifications() { return Missing<::LocalNotifications>(); }
Analytics& Services::Analytics() { return Missing<::Analytics>(); }
Attribution& Services::Attribution() { return Missing<::Attribution>(); }
CrashReports& Services::CrashReports() { return Missing<::CrashReports>(); }
RewardedVideos& Services::RewardedVideos() { return Missing<::RewardedVideos>(); }
NativeHelpers& Services::NativeHelpers() { return Missing<::NativeHelpers>(); }
