#pragma once
#include "engine/core/Fields.h"
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Texture.h"
#include <functional>
#include <string>
#include <vector>

// Left and right tell where the top of the device points.
enum class DeviceOrientation { Portrait, LandscapeLeft, LandscapeRight, UpsideDown, FaceUp, FaceDown };
ENUM_NAMES(DeviceOrientation, Portrait, LandscapeLeft, LandscapeRight, UpsideDown, FaceUp, FaceDown)

// The device's cameras. Pictures stand or lie as the screen does, however the device is held. Callbacks run
// on the main thread, in a later frame.
class DeviceCamera {
public:
    static constexpr int ShortSide = 720, LongSide = 1280;

    enum class Permission { Granted, Denied, ShouldAsk };
    struct Lens {
        std::string id;
        bool isRear = false;
        float leastZoom = 1, mostZoom = 1;
    };
    struct View {
        AssetPtr<Texture> texture; // none while it sees nothing
        Rect part{{0, 0}, {1, 1}}; // of it, to be shown
    };

    virtual ~DeviceCamera() = default;

    virtual Permission GetPermission() const = 0;
    virtual void RequestPermission(std::function<void(Permission)> callback) = 0;
    virtual std::vector<Lens> Lenses() const = 0;
    virtual DeviceOrientation Orientation() const = 0;

    // The callback comes when there is something to see.
    virtual void Start(const std::string& lensId, std::function<void()> callback) = 0;
    virtual void Stop() = 0;
    virtual bool IsRunning() const = 0;
    // To be asked in every frame that shows it.
    virtual View Preview() = 0;
    // A picture of the caller's own, or none.
    using OnPicture = std::function<void(std::optional<Picture>)>;
    virtual void TakePhoto(OnPicture callback) = 0;

    virtual float Zoom() const = 0;
    virtual void SetZoom(float ratio) = 0;
};
ENUM_NAMES(DeviceCamera::Permission, Granted, Denied, ShouldAsk)
