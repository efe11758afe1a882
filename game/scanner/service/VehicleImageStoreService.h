#pragma once
#include "game/scanner/service/BackendService.h"

struct VehicleImageStoreRequest;

struct VehicleImageStoreResponse {
    bool IsSuccess = false;
    std::string ApiVersion, RequestId;

    FIELDS(IsSuccess, ApiVersion, RequestId)
};

// Collects photos with what was made of them.
class VehicleImageStoreService : public BackendService {
public:
    explicit VehicleImageStoreService(const GameSparksMetaSettings& settings);

    Task<VehicleImageStoreResponse> CallServiceAsync(const VehicleImageStoreRequest& request) const;
};
