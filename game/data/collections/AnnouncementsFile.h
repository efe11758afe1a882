#pragma once
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "game/data/Enums.h"

struct AnnouncementLanguage {
    std::string Iso6391, DescriptionShort, DescriptionLong, Headline, LinkText;

    FIELDS(Iso6391, DescriptionShort, DescriptionLong, Headline, LinkText)
};

struct Announcement {
    Guid Id;
    AnnouncementType Type = AnnouncementType::Unknown;
    std::optional<DateTime> StartTime, EndTime; // shown only between them
    DateTime FirstPublishTime;
    std::string BackgroundFilename, LinkUrl;
    std::optional<int> UpdateBuildNumber; // older builds are offered the update
    std::vector<AnnouncementLanguage> Languages;

    DateTime ShowTime() const { return StartTime.value_or(FirstPublishTime); }

    FIELDS(Id, Type, StartTime, EndTime, FirstPublishTime, BackgroundFilename, LinkUrl, UpdateBuildNumber,
           Languages)
};

struct AnnouncementsFile {
    Guid Id;
    int Version = 0;
    std::vector<Announcement> Announcements;

    FIELDS(Id, Version, Announcements)
};
