#pragma once
#include "engine/core/Fields.h"

// Which version of each collection and file is current, and the tables of divisions and daily deals.

struct MetadataCollectionSettingsBackendSettingVersion {
    int Version = 0;

    FIELDS(Version)
};

struct MetadataCollectionSettingsBackendAnnouncements : MetadataCollectionSettingsBackendSettingVersion {
    std::string Filename;

    FIELDS_AFTER(MetadataCollectionSettingsBackendSettingVersion, Filename)
};

struct MetadataCollectionSettingsBackendLocalizationLanguage
    : MetadataCollectionSettingsBackendSettingVersion {
    std::string Iso6391, Filename;

    FIELDS_AFTER(MetadataCollectionSettingsBackendSettingVersion, Iso6391, Filename)
};

struct MetadataCollectionSettingsBackendLocalization {
    std::vector<MetadataCollectionSettingsBackendLocalizationLanguage> Languages;

    FIELDS(Languages)
};

struct MetadataCollectionSettingsBackendDivisionsDivision {
    int Number = 0, DivisionPoints = 0;

    FIELDS(Number, DivisionPoints)
};

struct MetadataCollectionSettingsBackendDivisions {
    int NumberOfDivisions = 0, DivisionBoostPercentage = 0;
    std::vector<MetadataCollectionSettingsBackendDivisionsDivision> Divisions;

    FIELDS(NumberOfDivisions, DivisionBoostPercentage, Divisions)
};

// From which driver level on each of the three daily offers is open.
struct MetadataCollectionSettingsBackendDailyDeals {
    int DailyDealAccessoryUnlockLevelSlot1 = 0, DailyDealAccessoryUnlockLevelSlot2 = 0,
        DailyDealAccessoryUnlockLevelSlot3 = 0, DailyDealPartUnlockLevelSlot1 = 0,
        DailyDealPartUnlockLevelSlot2 = 0, DailyDealPartUnlockLevelSlot3 = 0;

    FIELDS(DailyDealAccessoryUnlockLevelSlot1, DailyDealAccessoryUnlockLevelSlot2,
           DailyDealAccessoryUnlockLevelSlot3, DailyDealPartUnlockLevelSlot1, DailyDealPartUnlockLevelSlot2,
           DailyDealPartUnlockLevelSlot3)
};

struct MetadataCollectionSettingsBackend {
    using Entry = Ptr<MetadataCollectionSettingsBackendSettingVersion>;

    MetadataCollectionSettingsBackendDivisions Divisions;
    MetadataCollectionSettingsBackendDailyDeals DailyDeals;
    MetadataCollectionSettingsBackendLocalization Localization;
    Ptr<MetadataCollectionSettingsBackendAnnouncements> Announcements;
    Entry Achievements, Accessories, Unicars, Toolboxes, VehiclePerformance, DriverProgression, Tracks;

    // A collection that is not named counts as current, whatever the device holds.
    static int VersionOf(const Entry& entry) { return entry ? entry->Version : -1; }

    FIELDS(Divisions, DailyDeals, Localization, Announcements, Achievements, Accessories, Unicars, Toolboxes,
           VehiclePerformance, DriverProgression, Tracks)
};
