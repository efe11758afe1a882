#include "game/scanner/service/VehicleScannerV2Service.h"
#include "game/data/GameSparksMetaSettings.h"

VehicleScannerV2Service::VehicleScannerV2Service(const GameSparksMetaSettings& settings)
    : BackendService(settings, &GameSparksMetaSettingsBackendServices::vehicleScannerV2Url) {}

Task<VehicleScannerV2Response>
VehicleScannerV2Service::CallServiceAsync(const std::string& playerId, const std::string& country,
                                          const std::string& imageBase64) const {
    return Post<VehicleScannerV2Response>(
        "&lookupbrandmodel=1&playerid=" + Http::Encode(playerId) + "&country=" + Http::Encode(country),
        "upload=" + Http::Encode(imageBase64), "application/x-www-form-urlencoded");
}
