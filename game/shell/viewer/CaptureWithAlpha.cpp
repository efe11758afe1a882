#include "game/shell/viewer/CaptureWithAlpha.h"
#include "engine/core/Log.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "game/core/StringExtensions.h"

REGISTER_COMPONENT(CaptureWithAlpha);

glm::ivec2 CaptureWithAlpha::CameraSize() const {
    return glm::ivec2(Vec2(Screen::Size()) * Get<Camera>()->viewport.size);
}

Picture CaptureWithAlpha::Screenshot(bool useCameraSize, int width, int height) {
    Vec2 size = glm::max(Vec2(useCameraSize ? CameraSize() : glm::ivec2(width, height)), 1.0f);
    size *= std::min(float(std::max(UpScale, 1)), float(Window::LargestTexture()) / std::max(size.x, size.y));

    struct Restore {
        Camera& camera;
        Camera::Background background = camera.background;
        ~Restore() {
            camera.target = nullptr;
            camera.background = background;
        }
    } restore{*Get<Camera>()};
    Camera& camera = restore.camera;
    if (AlphaBackground) camera.background = Camera::Background::Keep; // a new texture is transparent
    camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{
        .width = std::max(int(size.x), 1), .height = std::max(int(size.y), 1), .name = "capture"});
    camera.Render();
    return camera.target->Read();
}

bool CaptureWithAlpha::SaveScreenshot(bool useCameraSize, int width, int height, int scaleUp,
                                      const std::string& name, const std::string& subfolder,
                                      bool isAccessory) {
    UpScale = scaleUp;
    std::filesystem::path folder =
        isAccessory ? Folders::Data() / "Morvith/Textures/CarAccessories/ToolboxesIcons" : Folders::Desktop();
    std::string file = name;
    if (StringExtensions::IsBlank(file))
        file = "Kestrow" + Culture::Invariant().Format(DateTime::LocalNow(), "yyyy.MM.dd.HH.mm.ss");
    if (!file.ends_with(".png")) file += ".png";
    if (!subfolder.empty()) file = subfolder + "/" + file;
    Log::Print("Saving to path: " + folder.string() + "/" + file);
    return Files::Write(file, Screenshot(useCameraSize, width, height).EncodePng(), folder);
}
