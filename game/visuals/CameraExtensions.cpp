#include "game/visuals/CameraExtensions.h"
#include "engine/render/Camera.h"

void CameraExtensions::SetHorizontalFOV(Camera& camera, float degrees) {
    camera.fieldOfView = 2 * std::atan(std::tan(degrees / 2 * Radians) / camera.Aspect()) * Degrees;
}
