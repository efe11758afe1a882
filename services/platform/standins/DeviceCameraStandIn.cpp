#include "services/platform/standins/DeviceCameraStandIn.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Files.h"
#include <algorithm>

static constexpr int Width = 720, Height = 1280;

// The middle of a picture, as large as it can be in that shape.
static Picture Cut(const Picture& picture, int width, int height, float zoom) {
    float share = std::min(float(picture.width) / float(width), float(picture.height) / float(height)) / zoom;
    Picture cut(std::max(1, int(float(width) * share)), std::max(1, int(float(height) * share)));
    int left = (picture.width - cut.width) / 2, bottom = (picture.height - cut.height) / 2;
    for (int y = 0; y < cut.height; ++y)
        std::copy_n(picture.At(left, bottom + y), size_t(cut.width) * 4, cut.At(0, y));
    return cut.width == width ? cut : cut.Scaled(width, height);
}

void DeviceCameraStandIn::See(size_t index) {
    std::filesystem::path folder = Folders::Home() / "photos";
    auto find = [&](const char* pattern) { return Files::List("", pattern, Files::Depth::Top, folder); };
    std::vector<std::string> names = find("*.jpg");
    if (names.empty()) {
        folder = Folders::BuiltIn() / "photos";
        names = find("*.png");
    }
    seen = Picture();
    if (names.empty()) return;
    std::optional<std::string> bytes = Files::ReadBytes(names[index % names.size()], folder);
    std::optional<Picture> picture = bytes ? Picture::Decode(*bytes) : std::nullopt;
    if (picture) seen = std::move(*picture);
}

void DeviceCameraStandIn::Frame() {
    preview = seen.IsEmpty() ? Picture() : Cut(seen, Width, Height, zoom);
    ++number;
}

void DeviceCameraStandIn::RequestPermission(std::function<void(Permission)> callback) {
    if (permission == Permission::ShouldAsk) permission = Permission::Granted;
    MainQueue::After(
        0, [callback = std::move(callback), permission = permission] { callback(permission); }, this);
}

void DeviceCameraStandIn::Start(const std::string&, OnPicture callback) {
    MainQueue::After(
        0,
        [this, callback = std::move(callback)] {
            if (permission == Permission::Granted) See(next);
            Frame();
            callback(IsRunning() ? std::optional(preview) : std::nullopt);
        },
        this);
}

void DeviceCameraStandIn::Stop() {
    seen = Picture();
    Frame();
}

void DeviceCameraStandIn::TakePhoto(OnPicture callback) {
    MainQueue::After(
        0,
        [this, callback = std::move(callback)] {
            if (!IsRunning()) return callback({});
            std::optional<Picture> photo = preview;
            See(++next);
            Frame();
            callback(std::move(photo));
        },
        this);
}

void DeviceCameraStandIn::SetZoom(float ratio) {
    zoom = std::clamp(ratio, 1.0f, 4.0f);
    if (IsRunning()) Frame();
}
