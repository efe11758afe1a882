#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
#include "game/core/settings/GameVersionHelper.h"

MVVehiclePerformanceSettingsManager::MVVehiclePerformanceSettingsManager()
    : VersionedCollection({"VehiclePerformanceSettings", "vehicleperformance_filename",
                           "vehicleperformance.dat", "serverfiles/vehicleperformancesettings.json",
                           GameVersionHelper::GetVersionHelper().VehiclePerformanceSettingsVersion}) {
    Load();
}

void MVVehiclePerformanceSettingsManager::SetVehiclePerformanceSettings(
    int newVersion, Ptr<MetadataCollectionSettingsVehiclePerformance> settings) {
    if (settings) Set(newVersion, std::move(settings));
}

const MetadataCollectionSettingsVehiclePerformance&
MVVehiclePerformanceSettingsManager::VehiclePerformanceSettings() const {
    static const MetadataCollectionSettingsVehiclePerformance none;
    return content ? *content : none;
}
