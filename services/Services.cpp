#include "services/Services.h"
#include "services/StandIns.h"

BackendSdk& Services::Backend() { return StandIns::Running().backend; }
GamesService& Services::Games() { return StandIns::Running().games; }
SocialLogin& Services::SocialLogin() { return StandIns::Running().social; }
PushMessaging& Services::PushMessaging() { return StandIns::Running().push; }
LocalNotifications& Services::LocalNotifications() { return StandIns::Running().notifications; }
Analytics& Services::Analytics() { return StandIns::Running().analytics; }
Attribution& Services::Attribution() { return StandIns::Running().attribution; }
CrashReports& Services::CrashReports() { return StandIns::Running().crashReports; }
RewardedVideos& Services::RewardedVideos() { return StandIns::Running().videos; }
NativeHelpers& Services::NativeHelpers() { return StandIns::Running().native; }
DeviceCamera& Services::DeviceCamera() { return StandIns::Running().camera; }
