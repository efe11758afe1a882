#pragma once
#include <string>
#include <vector>

// A kind of notifications, which the player and the operating system can each switch off.
struct PushNotificationChannel {
    enum class PushNotificationChannelFlag {
        None = 0,
        Announcements = 1,
        Racing = 2,
        Social = 4,
        Reminders = 8,
        // Topics within a channel.
        AnnouncementUpdates = 16,
        AnnouncementNews = 32,
        RacingRaceDone = 64,
        RacingRaceBeaten = 128
    };
    struct PushNotificationChannelSubject {
        PushNotificationChannelFlag Flag = PushNotificationChannelFlag::None;
        std::string Name = "";
    };

    PushNotificationChannelFlag Flag = PushNotificationChannelFlag::None;
    std::string Id; // with the operating system
    std::string Name, Description, Icon;
    std::vector<PushNotificationChannelSubject> Subjects;
};
using PushNotificationChannelFlag = PushNotificationChannel::PushNotificationChannelFlag;
