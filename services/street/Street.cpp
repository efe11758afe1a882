#include "services/street/Street.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text3D.h"
#include <cmath>

REGISTER_COMPONENT(Street);

// Metres along the lane, where no car is seen.
static constexpr float Entrance = -60, Exit = 22;
static constexpr float ArrivalSeconds = 2.4f, DepartureSeconds = 1.7f, WheelRadius = 0.36f;

Street& Street::Open(std::function<SeenCar()> nextCar, std::function<glm::ivec2()> pictureSize) {
    Street& street = *Assets::Load<Template>("scanner/street")->Instantiate().Get<Street>();
    street.eye->target = MakeAsset<RenderTexture>(
        RenderTexture::Settings{.samples = Window::IsSoftware() && !Clock::IsVirtual() ? 0 : Quality::samples,
                                .name = "street",
                                .sizeFrom = std::move(pictureSize)});
    street.usualPlace = street.eye->GetTransform().LocalPosition();
    street.usualAngle = street.eye->fieldOfView;
    street.nextCar = std::move(nextCar);
    street.Park(street.nextCar());
    street.isParked = false;
    street.OnLateUpdate();
    return street;
}

void Street::Park(const SeenCar& car) {
    StopAll();
    lane->DestroyChildren();
    arriving = Build(car);
    distance = DistanceFor(arriving);
    isParked = true;
    Start(TrafficIE());
}

Routine Street::TrafficIE() {
    while (true) {
        co_await Seconds(standSeconds);
        co_await Until([this] { return !isParked; });
        leaving = std::exchange(arriving, Build(nextCar()));
        Drive(leaving, 0, Exit, DepartureSeconds, false);
        Drive(arriving, Entrance, 0, ArrivalSeconds, true);
        // A wide window shows the entrance too: there it comes out of the distance.
        Vec3 size = arriving.object->transform.LocalScale();
        arriving.object->transform.SetLocalScale(size * 0.01f);
        Tweens::Scale(*arriving.object, size, 0.5f).With(Ease::QuadOut);
        co_await Seconds(ArrivalSeconds);
        leaving.object->Destroy();
    }
}

static void Paint(Object& car, const std::string& color) {
    AssetPtr<Material> paint = Assets::Load<Material>("materials/cars#CarColor"), own = paint->Copy();
    own->SetTexture(Assets::Load<Texture>("textures/paint/" + color));
    for (Renderer* renderer : car.GetAllInChildren<Renderer>(true)) {
        auto materials = renderer->SharedMaterials();
        for (auto& material : materials)
            if (material && material->name == paint->name) material = own;
        renderer->SetMaterials(materials);
    }
}

Street::Vehicle Street::Build(const SeenCar& car) const {
    Object& model = Assets::Load<Template>("cars/" + car.type)->Instantiate(lane.Get());
    Paint(model, car.color);
    for (Text3D* plate : model.GetAllInChildren<Text3D>(true)) plate->SetText(car.plate);
    Vec3 size = model.Find("Body")->Get<Renderer>()->MeshBounds().Size();
    shadow->Instantiate(&model).transform.SetLocalScale(size / 10.0f + Vec3(2, 0, 0));
    return {car, &model, size.z * model.transform.LocalScale().z};
}

// The nose dips under the brakes, and lifts as the car pulls away.
void Street::Drive(const Vehicle& vehicle, float from, float to, float seconds, bool brakes) const {
    Object& car = *vehicle.object;
    car.transform.SetLocalPosition({0, 0, from});
    Tweens::Value(&car, 0, 1, seconds, [=, &car, wheels = wheels](float time) {
        float place = Lerp(from, to, brakes ? time * (2 - time) : time * time);
        car.transform.SetLocalPosition({0, 0, place});
        float pitch = std::sin(time * time * 180 * Radians) * (brakes ? 1.6f : -1.6f);
        car.Find("Body")->transform.SetLocalEuler({pitch, 0, 0});
        for (const std::string& wheel : wheels)
            car.Find(wheel)->transform.SetLocalEuler({place / WheelRadius * Degrees, 0, 0});
    });
}

std::optional<SeenCar> Street::CarInFront() const {
    for (const Vehicle* vehicle : {&leaving, &arriving}) {
        if (!vehicle->object) continue;
        Vec3 middle = vehicle->object->transform.Position();
        // Of one that drives out of the picture, its rear is enough.
        for (float part : {0.0f, -0.3f}) {
            Vec3 place = eye->ToViewport(middle + Vec3(0, 0.7f, part * vehicle->length));
            if (place.z > 0 && std::max(std::abs(place.x - 0.5f), std::abs(place.y - 0.5f)) < 0.5f)
                return vehicle->seen;
        }
    }
    return {};
}

// Who holds the camera steps back from a long one.
float Street::DistanceFor(const Vehicle& vehicle) const {
    return std::pow(std::max(vehicle.length / usualLength, 0.85f), 0.85f);
}

void Street::Aim(float newZoom, float newRoll) {
    zoom = newZoom;
    roll = newRoll;
}

void Street::OnLateUpdate() {
    eye->SetEnabled(std::exchange(isWatched, false));
    distance = Lerp(distance, DistanceFor(arriving), Clock::FrameTime() * 2.5f);
    double time = Clock::Time();
    Vec3 sway = Vec3(std::sin(time * 0.7), std::sin(time * 1.1) * 0.6, 0) * 0.05f; // of a hand
    Transform& place = eye->GetTransform();
    place.SetLocalPosition(usualPlace * distance + sway);
    place.LookAt(lookAt->transform.Position());
    place.Turn(Forward, roll);
    eye->fieldOfView = 2 * std::atan(std::tan(usualAngle / 2 * Radians) / zoom) * Degrees;
}

AssetPtr<Texture> Street::Watch() {
    isWatched = true;
    return eye->target.Shared();
}

Picture Street::Shoot() {
    isParked = false;
    eye->Render();
    return eye->target->Read();
}
