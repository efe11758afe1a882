#include "game/scanner/screen/Viewfinder.h"
#include "engine/core/WhileAlive.h"
#include "engine/files/Guid.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "services/Services.h"
#include <algorithm>

REGISTER_COMPONENT(Viewfinder);

static constexpr float zoom_min = 1, zoom_max = 2;

static std::string SizeText(int width, int height) {
    return std::to_string(width) + " x " + std::to_string(height);
}

static void ShowTexture(TextureImage& view, const AssetPtr<Texture>& texture) {
    view.object->SetActive(bool(texture));
    if (texture != view.GetTexture()) view.SetTexture(texture);
    if (!texture) return;
    AspectFitter& fitter = *view.Get<AspectFitter>();
    float ratio = float(texture->Width()) / float(texture->Height());
    if (ratio != fitter.Ratio()) fitter.SetRatio(ratio);
}

void Viewfinder::Open(std::function<void()> onReady) {
    currentRequest = request = Guid::Random().ToText();
    Services::DeviceCamera().RequestPermission(
        WhileAlive(this, [this, onReady](DeviceCamera::Permission answer) {
            if (answer != DeviceCamera::Permission::Granted) {
                MVDebug::Log("User did not grant camera permissions", MVLogType::ERROR);
                return Log::Warning("User did not grant camera permissions");
            }
            if (currentRequest != request) return;
            hasPermission = true;
            MVDebug::Log("Got permission to use camera.", MVLogType::SCAN);
            StartCamera();
            onReady();
        }));
}

void Viewfinder::StartCamera() {
    auto lenses = Services::DeviceCamera().Lenses();
    auto rear = std::ranges::find_if(lenses, &DeviceCamera::Lens::isRear);
    if (rear == lenses.end()) return MVDebug::Log("Could not start camera preview.", MVLogType::ERROR);
    MVDebug::Log("Found a camera device.", MVLogType::SCAN);
    MVSoundManager::RespectMute();
    currentCameraDevice = *rear;
    Services::DeviceCamera().Start(rear->id, [] {
        MVSoundManager::RespectMute();
        if (AssetPtr<Texture> seen = Services::DeviceCamera().Preview().texture)
            MVDebug::Log("Camera started with " + SizeText(seen->Width(), seen->Height()), MVLogType::SCAN);
    });
}

// Behind a photo nobody sees the preview.
void Viewfinder::OnUpdate() {
    bool isSeen = currentCameraDevice && !takenRawImage->object->IsActive();
    DeviceCamera::View view = isSeen ? Services::DeviceCamera().Preview() : DeviceCamera::View();
    ShowTexture(*cameraImage, view.texture);
    if (view.part.size != cameraImage->Uv().size) cameraImage->SetUv(view.part);
}

void Viewfinder::OnDestroyed() {
    if (currentCameraDevice && currentRequest == request) Services::DeviceCamera().Stop();
}

void Viewfinder::HandleZoom() {
    auto& touches = Input::Touches();
    if (!currentCameraDevice || touches.size() != 2) return;
    Vec2 span = touches[0].position - touches[1].position;
    float growth = glm::length(span) - glm::length(span - touches[0].movement + touches[1].movement);
    DeviceCamera& camera = Services::DeviceCamera();
    float ratio = std::clamp(camera.Zoom() + 2 * growth / float(Screen::Size().x), zoom_min, zoom_max);
    camera.SetZoom(std::clamp(ratio, currentCameraDevice->leastZoom, currentCameraDevice->mostZoom));
}

void Viewfinder::TakePicture(DeviceCamera::OnPicture onTaken) {
    blitzOut = false;
    Start(BlitzIE());
    Start(CaptureImage(std::move(onTaken)));
}

Routine Viewfinder::BlitzIE() {
    blitzImage->SetAlpha(1);
    blitzImage->object->SetActive(true);
    co_await Seconds(0.15);
    co_await Until([this] { return blitzOut; });
    blitzImage->FadeTo(0, 0.25f).OnComplete([this] { blitzImage->object->SetActive(false); });
}

Routine Viewfinder::CaptureImage(DeviceCamera::OnPicture onTaken) {
    co_await NextFrame();
    auto handOn = WhileAlive(this, [this, onTaken](std::optional<Picture> picture) {
        blitzOut = true;
        if (picture && MVManagers::Settings()->scanner_settings.resize_images)
            picture = ResizeTexture(std::move(*picture));
        if (picture) ShowPicture(*picture);
        onTaken(std::move(picture));
    });
    if (!currentCameraDevice || !Services::DeviceCamera().IsRunning()) {
        handOn(std::nullopt);
    } else if (lowendImage) {
        MVDebug::Log("Camera TakePicture ScreenShot", MVLogType::SCAN);
        handOn(std::exchange(lowendImage, {}));
    } else {
        MVDebug::Log("Camera TakePicture NetDevice", MVLogType::SCAN);
        Services::DeviceCamera().TakePhoto(handOn);
    }
}

Picture Viewfinder::ResizeTexture(Picture picture) {
    int width = picture.width, height = picture.height;
    if (height > DeviceCamera::LongSide) {
        width = width * DeviceCamera::LongSide / height;
        height = DeviceCamera::LongSide;
    } else if (width > DeviceCamera::ShortSide) {
        height = height * DeviceCamera::ShortSide / width;
        width = DeviceCamera::ShortSide;
    } else {
        Log::Plain("Do not resize. " + SizeText(width, height));
        return picture;
    }
    MVDebug::Log("Resize image now! " + SizeText(picture.width, picture.height) + " -> " +
                     SizeText(width, height),
                 MVLogType::SCAN);
    return picture.Scaled(width, height);
}

void Viewfinder::ShowPicture(const Picture& picture) {
    MVDebug::Log("Camera took photo " + SizeText(picture.width, picture.height), MVLogType::SCAN);
    auto texture = MakeAsset<Texture>(picture, Texture::Filter::Linear);
    ShowTexture(*takenRawImage, texture);
    if (MVDebug::enableDebug) ShowTexture(*takenPictureImage, texture);
}

void Viewfinder::DisableTakenPicture() { ShowTexture(*takenPictureImage, nullptr); }

void Viewfinder::DropPicture() {
    ShowTexture(*takenRawImage, nullptr);
    OnUpdate(); // no frame is left without a picture
}
