#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Camera;
class Texture;
class TextureImage;

// Lays the picture of the reveal's stage over the screen: at first the car alone, then all of it.
class RevealPicture : public Component {
public:
    void Begin();
    // Frees the picture's memory.
    void End();
    // A picture in place of the screen beneath, until the stage covers it.
    void SetBackground(const AssetPtr<Texture>& image);
    // What is seen now becomes the background.
    void Freeze();
    void Cover();
    void SetCameraPlacement(size_t index);
    // The car makes way as the profile scrolls up: 1 at its top, 0 at its end.
    void OnRotate(Vec2 scrolled);

private:
    Ref<Camera> carCamera;
    std::vector<Ref<Object>> cameraMovements;
    Curve cameraMovementCurve;
    Ref<TextureImage> _renderTextureRawImage, _renderTextureRawImageBackground;
    Ref<Object> BGObj;

    SCENE_FIELDS(carCamera, cameraMovements, cameraMovementCurve, _renderTextureRawImage,
                 _renderTextureRawImageBackground, BGObj)
    SCENE_OPERATIONS(OnRotate)
};
