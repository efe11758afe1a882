#pragma once
#include "engine/core/Ptr.h"
#include "game/shell/DelayedActionHandler.h"

struct VehicleImageStoreRequest;

// Has photos recognised, and keeps some of them for those who teach the recognition.
class MVSendPicture : public DelayedActionHandler {
public:
    static void SendPlatePictureToToStoreService(const Ptr<VehicleImageStoreRequest>&) {}
    static void SetPlatePictureError(const Ptr<VehicleImageStoreRequest>&, const std::string& /*error*/) {}
};
