#pragma once
#include "engine/render/pictures/Picture.h"
#include <functional>
#include <string>
#include <vector>

// The device's cameras. Pictures come upright, as the device is held: 720 wide and 1280 high. Callbacks run
// on the main thread.
class DeviceCamera {
public:
    enum class Permission { Granted, Denied, ShouldAsk };
    struct Lens {
        std::string id;
        bool isRear = false;
        float leastZoom = 1, mostZoom = 1;
    };

    virtual ~DeviceCamera() = default;

    virtual Permission GetPermission() const = 0;
    virtual void RequestPermission(std::function<void(Permission)> callback) = 0;
    virtual std::vector<Lens> Lenses() const = 0;

    // None when it could not be started, else the first picture of the preview.
    using OnPicture = std::function<void(std::optional<Picture>)>;
    virtual void Start(const std::string& lensId, OnPicture callback) = 0;
    virtual void Stop() = 0;
    virtual bool IsRunning() const = 0;
    // What it sees now; empty while it does not run.
    virtual const Picture& Preview() const = 0;
    // Changes with every new picture of the preview.
    virtual int PreviewNumber() const = 0;
    // A picture of the caller's own, or none.
    virtual void TakePhoto(OnPicture callback) = 0;

    virtual float Zoom() const = 0;
    virtual void SetZoom(float ratio) = 0;
};
