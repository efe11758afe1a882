#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "services/street/SeenCar.h"

class Camera;
class Picture;
class Template;
class Texture;

// What the camera looks at while the player has no photos: one car after another pulls up for a few seconds.
// Of the cars it knows only their files.
class Street : public Component {
public:
    // The first car stands there at once.
    static Street& Open(std::function<SeenCar()> nextCar, std::function<glm::ivec2()> pictureSize);

    // In place of the others, until it is photographed.
    void Park(const SeenCar& car);
    // Degrees by which the camera is turned, against the clock.
    void Aim(float newZoom, float newRoll);

    // It is drawn only in frames in which somebody asks.
    AssetPtr<Texture> Watch();
    Picture Shoot();
    // The nearest one in the picture; between two cars there may be none.
    std::optional<SeenCar> CarInFront() const;

    void OnLateUpdate() override;

private:
    struct Vehicle {
        SeenCar seen;
        Ref<Object> object;
        float length = 0; // metres
    };

    Routine TrafficIE();
    Vehicle Build(const SeenCar& car) const;
    void Drive(const Vehicle& vehicle, float from, float to, float seconds, bool brakes) const;
    float DistanceFor(const Vehicle& vehicle) const;

    Ref<Camera> eye;
    Ref<Object> lane, lookAt;
    AssetPtr<Template> shadow;
    std::vector<std::string> wheels; // their names in a car
    float standSeconds = 4, usualLength = 4;

    std::function<SeenCar()> nextCar;
    Vehicle arriving, leaving;
    Vec3 usualPlace{0, 0, 0}; // of the eye
    float usualAngle = 0, distance = 1, zoom = 1, roll = 0;
    bool isParked = false, isWatched = false;

    SCENE_FIELDS(eye, lane, lookAt, shadow, wheels, standSeconds, usualLength)
};
