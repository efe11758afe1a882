#pragma once

class Analytics;
class Attribution;
class BackendSdk;
class DeviceCamera;
class CrashReports;
class GamesService;
class LocalNotifications;
class NativeHelpers;
class PushMessaging;
class RewardedVideos;
class SocialLogin;

// The services outside the game. Whoever starts the program decides who plays them (StandIns.h); before that,
// and after their end, asking for one is an error.
namespace Services {

BackendSdk& Backend();
GamesService& Games();
::SocialLogin& SocialLogin();
::PushMessaging& PushMessaging();
::LocalNotifications& LocalNotifications();
::Analytics& Analytics();
::Attribution& Attribution();
::CrashReports& CrashReports();
::RewardedVideos& RewardedVideos();
::NativeHelpers& NativeHelpers();
::DeviceCamera& DeviceCamera();

}
