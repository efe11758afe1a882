#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"

class Camera;

// A small stage that a screen fills and shows as a picture.
class Layout3DElement : public Component {
public:
    // Where the screen puts what it shows, in order; what has no place is left out.
    std::vector<Ref<Object>> carPositions, partsPositions, toolboxPositions, accessoriesPositions;

    // A new one, in place of an earlier one.
    const AssetPtr<RenderTexture>& CreateRenderTexture(int width, int height, int aa);
    const AssetPtr<RenderTexture>& GetRendertexture() const { return _renderTexture; }
    void SetCameraBackgroundColor(const Color& color);
    // While it is not, its picture stays as it is and costs nothing.
    void SetFilmed(bool set);

    void OnDisabled() override;
    void OnDestroyed() override;

private:
    Ref<Camera> _camera;
    float horizontalFOV = 0; // frames by width, whatever the shape of the picture; 0: as the camera says
    AssetPtr<RenderTexture> _renderTexture;

    SCENE_FIELDS(carPositions, partsPositions, toolboxPositions, accessoriesPositions, _camera, horizontalFOV)
};
