#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Picture.h"
#include "engine/scene/Component.h"

// Takes large pictures with the camera beside it, of nothing but the things that it sees.
class CaptureWithAlpha : public Component {
public:
    int UpScale = 4;
    bool AlphaBackground = true;

    // Smaller, in the same shape, when the device cannot draw it that large.
    Picture Screenshot(bool useCameraSize, int width, int height);
    // On the desktop, or among the pictures of items. False when nothing was saved, as for a name or a
    // sub-folder that leads elsewhere.
    bool SaveScreenshot(bool useCameraSize, int width, int height, int scaleUp, const std::string& name,
                        const std::string& subfolder, bool isAccessory);
    void TakePicture() { SaveScreenshot(false, 1024, 1024, 4, "", "", false); }
    glm::ivec2 CameraSize() const;

private:
    SCENE_FIELDS(UpScale, AlphaBackground)
    SCENE_OPERATIONS(TakePicture)
};
