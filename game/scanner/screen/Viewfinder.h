#pragma once
#include "engine/scene/Component.h"
#include "services/platform/DeviceCamera.h"

class Image;
class TextureImage;

// Runs the rear camera, and shows what it sees or the photo that it has taken.
class Viewfinder : public Component {
public:
    // Asks for the permission first. Without it nothing more happens; without a camera the action still runs.
    void Open(std::function<void()> onReady);
    bool HasPermission() const { return hasPermission; }

    // With a flash. The photo stays on the screen until it is dropped.
    void TakePicture(DeviceCamera::OnPicture onTaken);
    void DropPicture();
    // The last photo as it was sent; only debug players see it.
    void DisableTakenPicture();
    // While two fingers are down.
    void HandleZoom();

    // To the size that the recognition wants.
    static Picture ResizeTexture(Picture picture);

    std::optional<Picture> lowendImage; // a screenshot, to be taken in place of a photo

    void OnUpdate() override;
    void OnDestroyed() override;

private:
    static inline std::string currentRequest; // of the screen that was opened last

    void StartCamera();
    Routine BlitzIE();
    Routine CaptureImage(DeviceCamera::OnPicture onTaken);
    void ShowPicture(const Picture& picture);

    Ref<TextureImage> cameraImage, takenRawImage, takenPictureImage;
    Ref<Image> blitzImage;

    std::string request;
    std::optional<DeviceCamera::Lens> currentCameraDevice;
    bool hasPermission = false, blitzOut = false;

    SCENE_FIELDS(cameraImage, takenRawImage, takenPictureImage, blitzImage)
    SCENE_OPERATIONS(DisableTakenPicture)
};
