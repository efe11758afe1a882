#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/StageRoot.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/screen/Drawing.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/ShownCameras.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

REGISTER_COMPONENT(Camera);

void Camera::OnEnabled() { ShownCameras::switchedOn.push_back(this); }
void Camera::OnDisabled() { std::erase(ShownCameras::switchedOn, this); }

glm::ivec2 Camera::TargetSize() const {
    return target ? glm::ivec2(target->Width(), target->Height()) : Screen::Size();
}

Rect Camera::Pixels() const {
    Vec2 whole(TargetSize());
    return {viewport.min * whole, viewport.size * whole};
}

float Camera::Aspect() const {
    Vec2 pixels = Pixels().size;
    return pixels.x / std::max(pixels.y, 1.0f);
}

Mat4 Camera::Projection() const {
    if (ownProjection) return *ownProjection;
    float width = size * Aspect();
    if (isOrthographic) return glm::ortho(-width, width, -size, size, nearPlane, farPlane);
    float halfHeight = std::tan(fieldOfView / 2 * Radians) * std::max(narrowest / Aspect(), 1.0f);
    return glm::perspective(2 * std::atan(halfHeight), Aspect(), nearPlane, farPlane);
}

View Camera::GetView() const {
    View view;
    view.camera = this;
    view.position = GetTransform().Position();
    view.turn = glm::mat3_cast(glm::inverse(GetTransform().Rotation()));
    for (int axis = 0; axis < 3; ++axis) view.turn[axis].z *= -1;
    view.projection = Projection();
    view.viewport = Pixels();
    if (DrawsOnScreen()) {
        view.scale = Screen::Scale();
        view.viewport = {view.viewport.min * view.scale, view.viewport.size * view.scale};
    }
    view.layers = layers;
    view.stage = StageRoot::Of(*object);
    return view;
}

// Covers the whole picture, behind everything.
static void AddSky(const View& view, DrawList& list) {
    static const Material& material = *new Material(Assets::Load<Shader>("shaders#sky"));
    const Mesh& mesh = Mesh::WholePicture();
    Mat4 toWorld = glm::inverse(view.projection * Mat4(view.turn));
    toWorld[3] += Vec4(view.position, 0);
    list.Add({.mesh = &mesh, .part = mesh.parts[0], .material = &material, .matrix = toWorld});
}

namespace {

const Properties daylight = Properties::Global(); // before any scene has had its say

// Keeps the scene's weather off a stage while its picture is taken.
class StageWeather {
public:
    StageWeather() {
        for (auto& [name, before] : colors) {
            before = Properties::Global().GetColor(name);
            Properties::Global().SetColor(name, daylight.GetColor(name));
        }
    }
    ~StageWeather() {
        for (auto& [name, before] : colors) Properties::Global().SetColor(name, before);
    }

private:
    std::pair<const char*, Color> colors[2] = {{"_ShadowColor", {}}, {"_HighLightColor", {}}};
};

}

void Camera::Render() {
    if (!DrawsOnScreen() && !target) return; // its texture was destroyed
    static DrawList& list = *new DrawList;
    Window::NeedContext();
    if (target) target->FollowSize();
    View view = GetView();
    std::optional<StageWeather> weather;
    if (view.stage) weather.emplace();
    Illumination light(view);
    light.DrawShadows(view);
    RenderTexture& picture = target ? *target : Screen::Target();
    picture.Begin();
    if (background != Background::Keep)
        picture.Clear(backgroundColor, view.viewport);
    else if (target)
        picture.Clear(Color(0, 0, 0, 0), view.viewport);
    else
        picture.ClearDepth(view.viewport);
    list.Gather(view);
    if (background == Background::Sky && Environment::For(view)) AddSky(view, list);
    list.Run(view, light);
    Effects::Apply(view, picture);
    if (picture.NeedsSmoothing()) Effects::SmoothEdges(picture);
    Drawing::Repeat(); // the screen may show this picture
}

Camera* Camera::Main() {
    Camera* main = nullptr;
    for (Camera* camera : ShownCameras::switchedOn)
        if (camera->DrawsOnScreen() && !StageRoot::Of(*camera->object) &&
            (!main || camera->order < main->order))
            main = camera;
    return main;
}

Vec3 Camera::ToViewport(const Vec3& point) const {
    View view = GetView();
    Vec3 seen = view.FromWorld(point);
    Vec4 place = view.projection * Vec4(seen, 1);
    return {place.x / place.w * 0.5f + 0.5f, place.y / place.w * 0.5f + 0.5f, -seen.z};
}

Vec3 Camera::ToPixels(const Vec3& point) const {
    Rect pixels = Pixels();
    Vec3 place = ToViewport(point);
    return {pixels.min + Vec2(place) * pixels.size, place.z};
}

Vec3 Camera::FromPixels(const Vec3& pixelsAndDepth) const {
    Rect pixels = Pixels();
    Vec2 place = (Vec2(pixelsAndDepth) - pixels.min) / pixels.size * 2.0f - 1.0f;
    // Two points on the line of sight, and from them the one at the wanted depth.
    Mat4 back = glm::inverse(Projection());
    Vec4 first = back * Vec4(place, -1, 1), last = back * Vec4(place, 1, 1);
    Vec3 from = Vec3(first) / first.w, to = Vec3(last) / last.w;
    return CameraToWorld(LerpUnclamped(from, to, (-pixelsAndDepth.z - from.z) / (to.z - from.z)));
}

Camera::Ray Camera::RayThrough(Vec2 pixels) const {
    Vec3 from = FromPixels({pixels, nearPlane}), to = FromPixels({pixels, farPlane});
    return {from, Normalized(to - from)};
}

Vec3 Camera::CameraToWorld(const Vec3& point) const {
    const Transform& transform = GetTransform();
    return transform.Position() + transform.Rotation() * Vec3(point.x, point.y, -point.z);
}
