#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include <functional>

class Car3DModel;
class CarTag;
class CustomCameraProjection;
class SpriteRenderer;
class ZoomToCar;
struct Car;

// Where a car is shown large: a turntable before the sign of its kind, and the camera that frames it.
class CarStage : public Component {
public:
    // The model comes later, unless another one was asked for meanwhile.
    void SpawnCar(const Ptr<Car>& car, std::function<void(Car3DModel&)> onSpawned);
    void RemoveCar();
    // None until it has come.
    Car3DModel* Model() const { return model.Get(); }
    Object& Turntable() const { return *carModelTransform; }

    void SetBackground(const CarTag& tag);
    // With the sign. The workshop has a wall of its own, which would cut that in half.
    void ShowHall(bool shown);
    // Back to the view from which the camera closes in on the next car.
    void ResetCamera();
    void DisableCameras();

    void OnEnabled() override;

private:
    void Place(Car3DModel& arrived, const Car& car);
    void RaiseSignOver(const Car3DModel& car);

    Ref<Object> cameraTransform, cameraFirstFrame, carModelTransform, hall, sign;
    Ref<CustomCameraProjection> projection;
    Ref<ZoomToCar> _zoomToCar;
    Ref<SpriteRenderer> _carBackgroundTagColor, _carBackgroundTagMask;

    Ref<Car3DModel> model;
    Latest spawn;

    SCENE_FIELDS(cameraTransform, cameraFirstFrame, carModelTransform, hall, sign, projection, _zoomToCar,
                 _carBackgroundTagColor, _carBackgroundTagMask)
};
