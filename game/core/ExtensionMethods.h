#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/assets/Asset.h"
#include <string>
#include <vector>

class Camera;
class Material;
class Object;
class Renderer;
class Transform;

namespace ExtensionMethods {

// The first letter as a capital.
std::string Capitalize(const std::string& text);
// Without blanks and line breaks at its ends.
std::string Trim(const std::string& text);
// Lines of about that many characters, each with a blank and a line break at its end. A text that is one long
// word is broken once.
std::string LineBreakString(const std::string& text, size_t charLimit);

// At its parent's origin, neither turned nor scaled.
void ResetTransform(Transform& transform);

struct MaterialStringPair {
    std::string matchString; // a part of a material's name, in any case; "*" for all
    AssetPtr<Material> material;
};
// One pair after the other: a later one may replace what an earlier one has put in.
void SwapOutMaterials(Renderer& renderer, const std::vector<MaterialStringPair>& matches);

// The box that holds the object while it turns about its own upright axis, in so many steps.
Bounds CalculateBounds(Object& object, int angles);
// Moves the camera along its parent's Z until all of that box is seen.
void FocusCameraOnGameObject(Camera& camera, Object& object, int angles);

}
