#pragma once
#include "engine/core/Entity.h"
#include "services/platform/DeviceCamera.h"

// Sees the pictures of a folder, in turn: the next one after each photo. Pictures in the player's own folder
// "photos" come in place of the built-in ones.
class DeviceCameraStandIn : public DeviceCamera, private Entity {
public:
    Permission GetPermission() const override { return permission; }
    void RequestPermission(std::function<void(Permission)> callback) override;
    std::vector<Lens> Lenses() const override { return {{"front"}, {"rear", true, 1, 4}}; }
    void Start(const std::string& lensId, OnPicture callback) override;
    void Stop() override;
    bool IsRunning() const override { return !seen.IsEmpty(); }
    const Picture& Preview() const override { return preview; }
    int PreviewNumber() const override { return number; }
    void TakePhoto(OnPicture callback) override;
    float Zoom() const override { return zoom; }
    void SetZoom(float ratio) override;

    Permission permission = Permission::Granted;

private:
    void See(size_t index);
    void Frame();

    Picture seen, preview;
    size_t next = 0;
    int number = 0;
    float zoom = 1;
};
