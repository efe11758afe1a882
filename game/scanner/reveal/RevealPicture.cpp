#include "game/scanner/reveal/RevealPicture.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include <algorithm>

REGISTER_COMPONENT(RevealPicture);

void RevealPicture::Begin() {
    auto& target = carCamera->target;
    if (!target)
        target = MakeAsset<RenderTexture>(
            RenderTexture::Settings{.samples = MVGraphicsHandler::IsLowEndDevice() ? 0 : 2,
                                    .name = "ShowScannedCar",
                                    .sizeFrom = Screen::Size});
    target->FollowSize();
    _renderTextureRawImage->SetTexture(target.Shared());
    carCamera->viewport = {{0, 0}, {1, 1}};
    carCamera->background = Camera::Background::Keep;
    BGObj->SetActive(false);
    SetCameraPlacement(0);
}

void RevealPicture::End() {
    if (carCamera->target) carCamera->target->Release();
}

void RevealPicture::SetBackground(const AssetPtr<Texture>& image) {
    _renderTextureRawImageBackground->SetTexture(image);
    _renderTextureRawImageBackground->object->SetActive(bool(image));
}

void RevealPicture::Freeze() {
    carCamera->viewport = {{0, 0}, {1, 1}};
    carCamera->Render();
    SetBackground(carCamera->target->Still());
}

void RevealPicture::Cover() {
    carCamera->background = Camera::Background::Sky;
    BGObj->SetActive(true);
    SetBackground(nullptr);
}

void RevealPicture::SetCameraPlacement(size_t index) {
    for (size_t i = 0; i < cameraMovements.size(); ++i) cameraMovements[i]->SetActive(i == index);
}

void RevealPicture::OnRotate(Vec2 scrolled) {
    carCamera->viewport.min.y = 1 - cameraMovementCurve.At(std::clamp(scrolled.y, 0.5f, 1.0f));
}
