#pragma once
#include "services/backend/BackendStandIn.h"
#include "services/platform/standins/DeviceCameraStandIn.h"
#include "services/platform/standins/GamesServiceStandIn.h"
#include "services/platform/standins/NativeHelpersStandIn.h"
#include "services/platform/standins/NotificationsStandIn.h"
#include "services/platform/standins/Recorders.h"
#include "services/platform/standins/RewardedVideosStandIn.h"
#include "services/platform/standins/SocialLoginStandIn.h"
#include "services/web/WebServer.h"

// Plays all outside services as long as it lives; the game finds them through Services.h. What must outlive a
// run lies in the folder "backend" and among the credentials.
class StandIns {
public:
    StandIns();
    ~StandIns();
    StandIns(const StandIns&) = delete;

    // An error when there are none.
    static StandIns& Running();

    // The network between the game and all services.
    void SetOffline(bool offline);

    const Content content;
    BackendStandIn backend;
    WebServer web;
    SocialLoginStandIn social;
    GamesServiceStandIn games;
    PushMessagingStandIn push;
    LocalNotificationsStandIn notifications;
    AnalyticsStandIn analytics;
    AttributionStandIn attribution;
    CrashReportsStandIn crashReports;
    RewardedVideosStandIn videos;
    NativeHelpersStandIn native;
    DeviceCameraStandIn camera;
};
