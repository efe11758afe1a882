#include "game/scanner/service/VehicleImageStoreService.h"
#include "engine/files/Guid.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/VehicleImageStoreRequest.h"

VehicleImageStoreService::VehicleImageStoreService(const GameSparksMetaSettings& settings)
    : BackendService(settings, &GameSparksMetaSettingsBackendServices::vehicleImageStoreUrl) {}

Task<VehicleImageStoreResponse>
VehicleImageStoreService::CallServiceAsync(const VehicleImageStoreRequest& request) const {
    return Post<VehicleImageStoreResponse>("&requestid=" + Guid::Random().ToText(),
                                           Records::ToJson(request).ToText(), "application/json");
}
