#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/Callback.h"
#include "game/core/DelayedActionHandler.h"

class Picture;
template <class T> class Task;
enum class DeviceOrientation;
struct Car;
struct VehicleImageStoreRequest;
struct VehicleScannerV2Response;

// Has photos recognised, and keeps some of them for those who teach the recognition.
class MVSendPicture : public DelayedActionHandler {
public:
    using OnCar = Callback<const Ptr<Car>&, const std::string&>; // and its plate
    // A text for the player, the plate, and a key for the analytics.
    using OnProblem = Callback<const std::string&, const std::string&, const std::string&>;

    void OnStarted() override;
    void SendPlatePicture(const Picture& picture, DeviceOrientation orientation, OnCar OnComplete,
                          OnProblem OnError);
    // What the recognition has yet to answer is dropped.
    void FlagBreakSendPicture() { BreakSendPicture = true; }

    // Only in a preview, or for players who are marked for it.
    static void SendPlatePictureToToStoreService(const Ptr<VehicleImageStoreRequest>& request);
    static void SetPlatePictureError(const Ptr<VehicleImageStoreRequest>& request, const std::string& error);

private:
    static Ptr<VehicleImageStoreRequest> PrepareImageStoreRequest(const std::string& jpeg, int width,
                                                                  int height);
    static void OnRecognised(const Task<VehicleScannerV2Response>& call,
                             const Ptr<VehicleImageStoreRequest>& request, const OnCar& OnComplete,
                             const OnProblem& OnError);

    bool BreakSendPicture = false;
};
