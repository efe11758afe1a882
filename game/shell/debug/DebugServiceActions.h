/*
 * Declares the click handlers behind the panel's service buttons. They take no arguments, return
 * nothing and keep no state in the component, so a press does not depend on an earlier one through
 * this class.
 */
#pragma once
#include "engine/scene/Component.h"

// The debug panel's actions on the device and the outside services. Their results are written to the log.
class DebugServiceActions : public Component {
public:
    void Bttn_OpenSettings();
    void Bttn_SignInNaticeSocial();
    void Bttn_ConnectSocial();
    void Bttn_UnlinkNaticeSocial();
    void Bttn_UnlinkFacebook();
    void Bttn_NativeSocialFriends();
    // This one and Bttn_UnlinkApple only write an error to the log.
    void Bttn_LinkApple();
    void Bttn_UnlinkApple();
    // Closes the panel before it asks.
    void Bttn_iOSPush();
    void Bttn_iOSTracking();
    void Bttn_AdVideo();
    // Schedules one notification for each tested channel, a second apart, the first in ten
    // seconds.
    void Bttn_CreateLocalNotification();
    void Bttn_RemoveLocalNotification();
    void Bttn_NotificationStatus();
    void Bttn_AchievementsReset();
    void Bttn_AchievementsTest();
    void Bttn_CameraProperties();

private:
    SCENE_OPERATIONS(Bttn_OpenSettings, Bttn_SignInNaticeSocial, Bttn_ConnectSocial, Bttn_UnlinkNaticeSocial,
                     Bttn_UnlinkFacebook, Bttn_NativeSocialFriends, Bttn_LinkApple, Bttn_UnlinkApple,
                     Bttn_iOSPush, Bttn_iOSTracking, Bttn_AdVideo, Bttn_CreateLocalNotification,
                     Bttn_RemoveLocalNotification, Bttn_NotificationStatus, Bttn_AchievementsReset,
                     Bttn_AchievementsTest, Bttn_CameraProperties)
};
