#pragma once
#include "engine/core/WhileAlive.h"
#include "services/platform/DeviceCamera.h"
#include "services/street/OwnPhotos.h"
#include "services/street/SeenCar.h"

class Recognition;
class Street;

// Sees the player's own photos, one after the other, and then the built-in street.
class DeviceCameraStandIn : public DeviceCamera, public Entity {
public:
    DeviceCameraStandIn(const Content& content, Recognition& recognition, std::function<int64_t()> today);

    Permission GetPermission() const override { return permission; }
    void RequestPermission(std::function<void(Permission)> callback) override;
    std::vector<Lens> Lenses() const override;
    DeviceOrientation Orientation() const override { return orientation; }
    void Start(const std::string& lensId, std::function<void()> callback) override;
    void Stop() override;
    bool IsRunning() const override { return isRunning; }
    View Preview() override;
    void TakePhoto(OnPicture callback) override;
    float Zoom() const override { return zoom; }
    void SetZoom(float ratio) override;

    void Hold(DeviceOrientation newOrientation);
    // In the street that is being looked at. Without a plate it gets one of its own.
    void Park(SeenCar car);

    Permission permission = Permission::Granted;
    bool declines = false; // the player, when asked for the permission
    bool isMissing = false;

private:
    void LookAround();
    void See(const OwnPhotos::Found& found);
    void Aim();
    void Shoot(const OnPicture& callback);
    SeenCar NextCar();
    SeenCar DrawCar() const;
    bool IsSideways() const { return turned != DeviceOrientation::Portrait; }

    const Content& content;
    Recognition& recognition;
    const std::function<int64_t()> today;
    OwnPhotos ownPhotos;

    bool isRunning = false;
    float zoom = 1;
    DeviceOrientation orientation = DeviceOrientation::Portrait;
    DeviceOrientation turned = DeviceOrientation::Portrait; // as it was last held: upright or on a side
    Task<OwnPhotos::Found> search;
    Latest searches, answers;
    // One of the two is seen.
    AssetPtr<Texture> photo;
    glm::ivec2 fittedSize{0, 0}; // of the photo
    Ref<Street> street;
    std::string photoKey;
};
