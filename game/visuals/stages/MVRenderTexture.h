#pragma once
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"

class Camera;
class Car3DModel;

// The one small stage that popups share: a car or a thing, filmed for a picture on the popup.
class MVRenderTexture : public Component {
public:
    // 750 x 1334 units large. It holds no memory while nothing is shown.
    const AssetPtr<RenderTexture>& GetRenderTexture();

    // One of that type; the player's own one where asked for and there is one. All in a single colour, or as
    // if it drove.
    void ShowCar(const std::string& uni_key, bool useOwnCars, const std::optional<Color>& overrideColor = {});
    // These belong to the stage from then on.
    void ShowCenter3DObj(Object& center);
    // Beside what is shown.
    void Show3DObject(Object* extra);
    // Unless something else is shown by then.
    void DisableAfter(int milliseconds);
    void HideRenderTextureObjs();
    void ClearRenderTexture();

    void OnStarted() override;

private:
    void BeginShow();
    void ShowArrived(Car3DModel& car, const std::optional<Color>& overrideColor);

    Ref<Object> _cameraParentObj, _directionalLight, _carParent, _center3DObjParent, _3dObjParent;
    Ref<Camera> renderTextureCamera;

    AssetPtr<RenderTexture> renderTexture;
    std::vector<Ref<Object>> shown, extras;
    Latest showing;

    SCENE_FIELDS(_cameraParentObj, _directionalLight, _carParent, _center3DObjParent, _3dObjParent,
                 renderTextureCamera)
};
