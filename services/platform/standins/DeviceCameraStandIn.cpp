#include "services/platform/standins/DeviceCameraStandIn.h"
#include "engine/core/math/Random.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Folders.h"
#include "engine/render/pictures/Photo.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "services/street/Recognition.h"
#include "services/street/Street.h"
#include <algorithm>

static constexpr float MostZoom = 4;

static glm::ivec2 PictureSize() {
    glm::ivec2 standing(DeviceCamera::ShortSide, DeviceCamera::LongSide);
    return Screen::Size().x > Screen::Size().y ? glm::ivec2(standing.y, standing.x) : standing;
}

// What of a picture is seen when it covers the screen.
static glm::ivec2 ShownSize() {
    Vec2 picture(PictureSize()), screen(glm::max(Screen::Size(), 1));
    return glm::round(screen / std::max(screen.x / picture.x, screen.y / picture.y));
}

DeviceCameraStandIn::DeviceCameraStandIn(const Content& content, Recognition& recognition,
                                         std::function<int64_t()> today)
    : content(content), recognition(recognition), today(std::move(today)), ownPhotos(Folders::Home()) {}

void DeviceCameraStandIn::RequestPermission(std::function<void(Permission)> callback) {
    if (permission == Permission::ShouldAsk && !declines) permission = Permission::Granted;
    MainQueue::After(
        0, [callback = std::move(callback), permission = permission] { callback(permission); }, this);
}

std::vector<DeviceCamera::Lens> DeviceCameraStandIn::Lenses() const {
    if (isMissing) return {};
    return {{"front"}, {"rear", true, 1, MostZoom}};
}

void DeviceCameraStandIn::Start(const std::string&, std::function<void()> callback) {
    if (permission != Permission::Granted || isMissing) return;
    isRunning = true;
    zoom = 1;
    LookAround();
    search.Then(WhileAlive(this, [this, callback](auto&) {
        if (isRunning) callback();
    }));
}

void DeviceCameraStandIn::Stop() {
    isRunning = false;
    searches.Drop();
    answers.Drop();
    photo = nullptr;
    if (street) street->object->Destroy();
}

void DeviceCameraStandIn::LookAround() {
    glm::ivec2 size = PictureSize(), shown = fittedSize = ShownSize();
    if (IsSideways()) std::swap(size.x, size.y), std::swap(shown.x, shown.y);
    search = ownPhotos.FindNext(today(), size, shown);
    search.Then(searches.Only(
        this, [this](auto& done) { See(done.HasValue() ? done.Value() : OwnPhotos::Found()); }));
}

void DeviceCameraStandIn::See(const OwnPhotos::Found& found) {
    ownPhotos.PassOver(found.unreadable);
    photoKey = found.key;
    if (photoKey.empty()) {
        photo = nullptr;
        if (!street) street = &Street::Open([this] { return NextCar(); }, PictureSize);
        return Aim();
    }
    if (street) street->object->Destroy();
    bool clockwise = turned == DeviceOrientation::LandscapeLeft; // against the device
    photo = MakeAsset<Texture>(IsSideways() ? Photo::Turned(found.picture, clockwise) : found.picture,
                               Texture::Filter::Linear);
}

SeenCar DeviceCameraStandIn::NextCar() {
    if (street) LookAround(); // there may be a new photo
    return DrawCar();
}

SeenCar DeviceCameraStandIn::DrawCar() const {
    SeededRandom random = Random::Luck();
    return SeenCar::Draw(content, random);
}

void DeviceCameraStandIn::Park(SeenCar car) {
    if (!street) throw Error("the camera does not look at the street");
    if (!FindBy(content.seenCars, "unicar", car.type) || !content.FindAccessory("color_" + car.color))
        throw Error("there is no such type or colour");
    if (car.plate.empty()) car.plate = DrawCar().plate;
    street->Park(car);
}

DeviceCamera::View DeviceCameraStandIn::Preview() {
    if (street) return {street->Watch()};
    if (photo && fittedSize != ShownSize() && search.IsDone()) LookAround(); // the window has changed
    return {photo, {Vec2(0.5f - 0.5f / zoom), Vec2(1 / zoom)}};
}

void DeviceCameraStandIn::TakePhoto(OnPicture callback) {
    if (!isRunning) return MainQueue::After(0, [callback] { callback({}); }, this);
    search.Then(WhileAlive(this, [this, callback](auto&) { Shoot(callback); }));
}

void DeviceCameraStandIn::Shoot(const OnPicture& callback) {
    if (isMissing || (!street && !photo)) return callback({});
    if (street) {
        Picture shot = street->Shoot();
        recognition.Remember(IsSideways() ? Photo::Turned(shot, turned == DeviceOrientation::LandscapeRight)
                                          : shot,
                             street->CarInFront());
        return callback(std::move(shot));
    }
    recognition.NextAnswer().Then(answers.Only(this, [this, key = photoKey](auto&) {
        ownPhotos.MarkShot(key, today());
        LookAround();
    }));
    Background::Run([whole = photo->Read(), zoom = zoom]() -> std::optional<Picture> {
        if (zoom == 1) return whole;
        return Photo::Middle(whole, int(float(whole.width) / zoom), int(float(whole.height) / zoom))
            .Scaled(whole.width, whole.height);
    }).Then(WhileAlive(this, [callback](auto& cut) { callback(cut.Value()); }));
}

void DeviceCameraStandIn::SetZoom(float ratio) {
    zoom = std::clamp(ratio, 1.0f, MostZoom);
    Aim();
}

void DeviceCameraStandIn::Hold(DeviceOrientation newOrientation) {
    orientation = newOrientation;
    if (orientation > DeviceOrientation::LandscapeRight || orientation == turned) return;
    turned = orientation;
    Aim();
    if (isRunning && !street) LookAround();
}

void DeviceCameraStandIn::Aim() {
    if (street) street->Aim(zoom, !IsSideways() ? 0 : turned == DeviceOrientation::LandscapeLeft ? 90 : -90);
}
