#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Assets.h"
#include <functional>

class Car3DModel;
class Object;
class Template;

// Makes cars for screens and races, of the models and records that MVCarHandler knows.
namespace CarSpawner {

// Cars never arrive inside the call; onFailed runs instead when the model cannot be loaded. Neither runs when
// the parent has gone.
using OnGetCar = std::function<void(Car3DModel&)>;
using OnFailed = std::function<void()>;
// A car of that type, dressed: the player's best one when asked for and there is one.
void SpawnCarModel(const std::string& uni_key, Object& parent, bool usePlayerCars, OnGetCar onGetCar,
                   OnFailed onFailed = {});
// Undressed.
void SpawnCarModel(const AssetLink<Template>& reference, Object& parent, OnGetCar onGetCar,
                   OnFailed onFailed = {});
// Where the world begins, without a shadow.
void SpawnCarModelRaw(const AssetLink<Template>& reference, Object& parent, OnGetCar onGetCar,
                      OnFailed onFailed = {});

// They make a standing car look as if it drove.
void AddSmokeWheelsRandomMovement(Car3DModel& carInstance, const std::optional<Color>& smokeColor = {});
void AddSmoke(Car3DModel& carInstance, const std::optional<Color>& smokeColor = {});
void AddRandomCarMovement(Car3DModel& carInstance, float amount, float bodyTilt);
void AddWheelRotation(Car3DModel& carInstance, float speed, float wheelOffset);

}
