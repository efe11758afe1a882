#include "engine/render/light/Illumination.h"
#include "engine/core/time/Clock.h"
#include "engine/render/gpu/Draw.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Light.h"
#include "engine/render/light/ShadowMap.h"
#include "engine/render/screen/Quality.h"
#include "engine/scene/Object.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

static ShadowMap& Shadows() {
    static ShadowMap& map = *new ShadowMap;
    return map;
}

Illumination::Illumination(const View& view) {
    if (const Environment* environment = Environment::For(view)) {
        values.sky = environment->sky;
        values.horizon = environment->horizon;
        values.haze = {environment->hazeStart,
                       1 / std::max(environment->hazeEnd - environment->hazeStart, 1e-3f), 0, 0};
    }
    std::vector<const Light*> lights = Light::For(view);
    if (!lights.empty()) values.sunColor = Vec4(0); // without any light, it comes from above
    auto isSun = [](const Light* light) { return light->kind == Light::Kind::Directional; };
    if (auto found = std::ranges::find_if(lights, isSun); found != lights.end()) ShineFrom(**found);
    std::erase_if(lights, isSun);
    auto distance = [&](const Light* light) {
        return glm::distance(light->GetTransform().Position(), view.position) - light->range;
    };
    std::ranges::sort(lights, {}, distance);
    for (const Light* light : lights) AddLamp(*light, view);
}

void Illumination::ShineFrom(const Light& light) {
    values.sunDirection = Vec4(-light.GetTransform().Forward(), 0);
    values.sunColor = Vec4(Vec3(Vec4(light.color)) * light.intensity, 0);
    if (light.castsShadows && Quality::hasShadows) sun = &light;
}

void Illumination::DrawShadows(const View& view) {
    if (!sun || !Shadows().Draw(view, *sun)) return;
    values.sunDirection.w = 1;
    values.toShadow = Shadows().toMap;
    values.lastTexel = Vec4(Shadows().lastTexel);
}

void Illumination::AddTo(Fingerprint& print, const View& view) const {
    print.Add(values);
    for (const Lamp& lamp : lamps) print.Add(lamp);
    if (sun) ShadowMap::AddCasters(print, view, *sun);
}

void Illumination::AddLamp(const Light& light, const View& view) {
    Lamp& lamp = lamps.emplace_back();
    lamp.place = Vec4(light.GetTransform().Position() - view.position, 1 / (light.range * light.range));
    lamp.color = Vec4(Vec3(Vec4(light.color)) * light.intensity, 0);
    lamp.axis = Vec4(light.GetTransform().Forward(), -2); // shines all around
    if (light.kind != Light::Kind::Spot) return;
    float edge = std::cos(light.spotAngle * 0.5f * Radians);
    lamp.axis.w = edge;
    lamp.color.w = 4 / std::max(1 - edge, 1e-3f);
}

void Illumination::Send(const View& view) {
    values.fromWorld = view.projection * Mat4(view.turn);
    Mat3 toWorld = glm::transpose(view.turn);
    values.cameraRight = Vec4(toWorld[0], 0);
    values.cameraUp = Vec4(toWorld[1], 0);
    values.time = Vec4(float(std::fmod(Clock::Time(), 3600)));
    static GpuObject& buffer = *new GpuObject(GpuObject::Kind::Buffer);
    buffer.Make();
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Id());
    glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_STREAM_DRAW);
    if (values.sunDirection.w > 0) Shadows().Bind();
}

// Whether a ball lies beyond the edge of a lamp's cone.
static bool IsBesideCone(const Vec3& fromLamp, float radius, const Vec4& axis) {
    if (axis.w < 0) return false; // it shines all around
    float ahead = glm::dot(fromLamp, Vec3(axis));
    float aside = std::sqrt(std::max(glm::dot(fromLamp, fromLamp) - ahead * ahead, 0.0f));
    return aside * axis.w - ahead * std::sqrt(1 - axis.w * axis.w) > radius;
}

std::array<Illumination::Lamp, 4> Illumination::LampsOn(const Draw& draw, const View& view) const {
    std::array<Lamp, 4> found;
    Vec3 center = draw.center.value_or(Vec3(draw.matrix[3])) - view.position;
    size_t count = 0;
    for (const Lamp& lamp : lamps) {
        if (count == found.size()) break;
        Vec3 place(lamp.place), gap = glm::max(glm::abs(place - center) - draw.extents, Vec3(0));
        if (glm::dot(gap, gap) * lamp.place.w >= 1) continue;
        if (IsBesideCone(center - place, glm::length(draw.extents), lamp.axis)) continue;
        found[count++] = lamp;
    }
    return found;
}
