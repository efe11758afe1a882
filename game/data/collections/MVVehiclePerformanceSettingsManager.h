#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/data/collections/VersionedCollection.h"

// How much a point adds to a car's stats.
class MVVehiclePerformanceSettingsManager
    : public VersionedCollection<Ptr<MetadataCollectionSettingsVehiclePerformance>> {
public:
    MVVehiclePerformanceSettingsManager();

    void SetVehiclePerformanceSettings(int newVersion,
                                       Ptr<MetadataCollectionSettingsVehiclePerformance> settings);
    // Without any copy, points add nothing.
    const MetadataCollectionSettingsVehiclePerformance& VehiclePerformanceSettings() const;
};
