#include "game/visuals/stages/Layout3DElement.h"
#include "engine/render/Camera.h"
#include "game/visuals/CameraExtensions.h"

REGISTER_COMPONENT(Layout3DElement);

const AssetPtr<RenderTexture>& Layout3DElement::CreateRenderTexture(int width, int height, int aa) {
    if (_renderTexture) _renderTexture->Destroy();
    _renderTexture = MakeAsset<RenderTexture>(
        RenderTexture::Settings{.width = width,
                                .height = height,
                                .depthBits = 16,
                                .samples = aa,
                                .name = "Layout3DElement antialiasing " + std::to_string(std::max(aa, 1))});
    _camera->target = _renderTexture;
    if (horizontalFOV > 0) CameraExtensions::SetHorizontalFOV(*_camera, horizontalFOV);
    return _renderTexture;
}

void Layout3DElement::SetFilmed(bool set) { _camera->SetEnabled(set); }

void Layout3DElement::SetCameraBackgroundColor(const Color& color) {
    _camera->background = Camera::Background::Color;
    _camera->backgroundColor = color;
}

void Layout3DElement::OnDisabled() {
    if (_renderTexture) _renderTexture->Release();
}

void Layout3DElement::OnDestroyed() {
    if (_renderTexture) _renderTexture->Destroy();
}
