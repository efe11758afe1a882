#pragma once
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/scanner/service/BackendService.h"

// Recognises the cars in a photo.
class VehicleScannerV2Service : public BackendService {
public:
    explicit VehicleScannerV2Service(const GameSparksMetaSettings& settings);

    Task<VehicleScannerV2Response> CallServiceAsync(const std::string& playerId, const std::string& country,
                                                    const std::string& imageBase64) const;
};
