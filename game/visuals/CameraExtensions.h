#pragma once

class Camera;

namespace CameraExtensions {

// From the left to the right edge of the picture.
void SetHorizontalFOV(Camera& camera, float degrees);

}
