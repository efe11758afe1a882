#include "game/core/ExtensionMethods.h"
#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

std::string ExtensionMethods::Capitalize(const std::string& text) {
    return Culture::Current().ToUpper(Utf8::Part(text, 0, 1)) + Utf8::Part(text, 1);
}

std::string ExtensionMethods::Trim(const std::string& text) {
    constexpr const char* Blanks = " \t\n";
    size_t start = text.find_first_not_of(Blanks);
    return start == std::string::npos ? "" : text.substr(start, text.find_last_not_of(Blanks) + 1 - start);
}

std::string ExtensionMethods::LineBreakString(const std::string& text, size_t charLimit) {
    if (text.find(' ') == std::string::npos && Utf8::Length(text) > charLimit)
        return Utf8::Part(text, 0, charLimit) + "\n" + Utf8::Part(text, charLimit);
    std::string lines, line;
    for (size_t start = 0, end = 0; end != std::string::npos; start = end + 1) {
        end = text.find(' ', start);
        std::string word = text.substr(start, end - start);
        if (Utf8::Length(line + word) > charLimit) lines += std::exchange(line, "") + "\n";
        line += word + " ";
    }
    return lines + line + "\n";
}

void ExtensionMethods::ResetTransform(Transform& transform) {
    transform.Reset();
    transform.SetLocalScale(1);
}

static bool Matches(const AssetPtr<Material>& material, const std::string& part) {
    if (part == "*") return true;
    Culture culture = Culture::Invariant();
    return material && culture.ToLower(material->name).find(culture.ToLower(part)) != std::string::npos;
}

void ExtensionMethods::SwapOutMaterials(Renderer& renderer, const std::vector<MaterialStringPair>& matches) {
    auto materials = renderer.OwnMaterials();
    for (auto& [part, replacement] : matches)
        for (auto& material : materials)
            if (replacement && Matches(material, part)) material = replacement;
    renderer.SetMaterials(materials);
}

Bounds ExtensionMethods::CalculateBounds(Object& object, int angles) {
    Bounds bounds{.center = object.transform.Position()};
    auto renderers = object.GetAllInChildren<Renderer>();
    for (int i = 0; i < angles; ++i) {
        for (Renderer* renderer : renderers) bounds.Include(renderer->WorldBounds());
        object.transform.Turn(Up, 360 / float(angles));
    }
    return bounds;
}

void ExtensionMethods::FocusCameraOnGameObject(Camera& camera, Object& object, int angles) {
    Transform& place = camera.GetTransform();
    place.SetLocalRotation(NoRotation);
    Bounds bounds = CalculateBounds(object, angles);
    float radius = glm::length(bounds.extents), halfHeight = camera.fieldOfView / 2 * Radians;
    float halfWidth = std::atan(std::tan(halfHeight) * camera.Aspect());
    place.SetLocalPosition({Vec2(place.LocalPosition()), radius / std::sin(std::min(halfWidth, halfHeight))});
    if (camera.isOrthographic) camera.size = radius;
    place.LookAt(bounds.center);
}
