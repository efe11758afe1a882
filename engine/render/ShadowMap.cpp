#include "engine/render/ShadowMap.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Light.h"
#include "engine/render/Program.h"
#include "engine/render/Quality.h"
#include "engine/render/Window.h"
#include "engine/scene/Object.h"
#include <GLES3/gl3.h>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

// What the view sees within the shadow distance: a box around its position, in the sun's own directions.
static Bounds SeenBySun(const View& view, const Mat3& toSun) {
    Mat4 back = glm::inverse(view.projection);
    Mat3 toWorld = glm::transpose(view.turn);
    Vec3 min(INFINITY), max(-INFINITY);
    for (int corner = 0; corner < 4; ++corner) {
        Vec2 place(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1);
        Vec4 near = back * Vec4(place, -1, 1), far = back * Vec4(place, 1, 1);
        Vec3 from = Vec3(near) / near.w, to = Vec3(far) / far.w;
        to = Lerp(from, to, (Quality::shadowDistance + from.z) / (from.z - to.z));
        for (const Vec3& end : {from, to}) {
            Vec3 seen = toSun * (toWorld * end);
            min = glm::min(min, seen);
            max = glm::max(max, seen);
        }
    }
    return BoundsOf(min, max);
}

std::optional<Mat4> ShadowMap::Draw(const View& view, const Light& sun) {
    static DrawList& casters = *new DrawList;
    View sunView = view;
    sunView.isShadow = true;
    sunView.layers = sun.layers;
    sunView.turn = glm::mat3_cast(glm::inverse(sun.GetTransform().Rotation()));
    for (int axis = 0; axis < 3; ++axis) sunView.turn[axis].z *= -1;

    // Only the part where there are casters is worth drawing.
    Bounds seen = SeenBySun(view, sunView.turn);
    auto lookAt = [&](const Vec3& min, const Vec3& max) {
        sunView.projection = glm::ortho(min.x, max.x, min.y, max.y, -max.z, -min.z);
    };
    constexpr float Endless = 1e5f;
    Vec3 min = seen.Min(), max = seen.Max();
    lookAt({Vec2(min), min.z}, {Vec2(max), max.z + Endless});
    casters.Gather(sunView);
    std::optional<Bounds> shadows = casters.BoundsIn(sunView);
    if (!shadows) return std::nullopt;
    min = {glm::max(Vec2(min), Vec2(shadows->Min())), shadows->Min().z};
    max = {glm::min(Vec2(max), Vec2(shadows->Max())), shadows->Max().z};

    // In steps, so that the edges stand still while the view moves.
    MakeMemory(Window::IsSoftware() ? 1024 : 2048);
    Vec2 center = Vec2(min + max) * 0.5f, half, world = sunView.turn * view.position;
    for (int axis = 0; axis < 2; ++axis) {
        float wanted = std::max(max[axis] - min[axis], 0.01f) * 0.5f * float(size) / float(size - 4);
        half[axis] = std::exp2(std::ceil(std::log2(wanted) * 8) / 8);
        float step = half[axis] * 2 / float(size);
        center[axis] = std::round((world[axis] + center[axis]) / step) * step - world[axis];
    }
    lookAt({center - half, min.z}, {center + half, max.z});

    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.Id());
    sunView.viewport = {{0, 0}, Vec2(float(size))};
    casters.RunShadows(sunView);

    Mat4 toMap = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f));
    return toMap * sunView.projection * Mat4(sunView.turn);
}

void ShadowMap::MakeMemory(int newSize) {
    bool isNew = texture.Make();
    if (!isNew && newSize == size) return;
    size = newSize;
    framebuffer.Make();
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Id(), 0);
    GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
}

void ShadowMap::Bind() {
    glActiveTexture(GL_TEXTURE0 + Program::ShadowUnit);
    glBindTexture(GL_TEXTURE_2D, texture.Id());
}
