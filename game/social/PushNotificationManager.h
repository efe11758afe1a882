#pragma once

// Reminders that the player gets while the game does not run.
class PushNotificationManager {
public:
    void ScheduleAllLocalNotifications() {}
    void ClearAllNotifications();
};
