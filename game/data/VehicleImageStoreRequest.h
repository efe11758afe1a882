#pragma once
#include "engine/core/Fields.h"

// What the image-store service is told of a scan.
struct VehicleImageStoreRequest {
    std::optional<std::string> PlayerId, ErrorMessage, ScannerServiceCountry, ScannerServiceState,
        LookupServiceLicensePlate, LookupServiceCountry, LookupServiceBrand, LookupServiceModel,
        LookupServiceColor, ScannerServiceResponse, LookupServiceResponse, PhotoBase64, PhotoContentType;
    int PhotoWidth = 0, PhotoHeight = 0;
    std::optional<std::string> GameSparksCarId;

    FIELDS(PlayerId, ErrorMessage, ScannerServiceCountry, ScannerServiceState, LookupServiceLicensePlate,
           LookupServiceCountry, LookupServiceBrand, LookupServiceModel, LookupServiceColor,
           ScannerServiceResponse, LookupServiceResponse, PhotoBase64, PhotoContentType, PhotoWidth,
           PhotoHeight, GameSparksCarId)
};
