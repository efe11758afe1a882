#include "engine/render/light/ShadowMap.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/gpu/Program.h"
#include "engine/render/light/Light.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

namespace {

// The corners of the view at any depth, relative to its position.
class Corners {
public:
    explicit Corners(const View& view) : toWorld(glm::transpose(view.turn)) {
        Mat4 back = glm::inverse(view.projection);
        for (int i = 0; i < 4; ++i) {
            Vec2 place(i & 1 ? 1 : -1, i & 2 ? 1 : -1);
            Vec4 near = back * Vec4(place, -1, 1), far = back * Vec4(place, 1, 1);
            from[i] = Vec3(near) / near.w;
            to[i] = Vec3(far) / far.w;
        }
    }
    Vec3 At(int corner, float depth) const {
        float share = (depth + from[corner].z) / (from[corner].z - to[corner].z);
        return toWorld * LerpUnclamped(from[corner], to[corner], share);
    }
    Bounds Between(float nearest, float farthest, const Mat3& turn) const {
        Vec3 min(INFINITY), max(-INFINITY);
        for (int corner = 0; corner < 4; ++corner)
            for (float depth : {nearest, farthest}) {
                Vec3 place = turn * At(corner, depth);
                min = glm::min(min, place);
                max = glm::max(max, place);
            }
        return BoundsOf(min, max);
    }
    // Where the view first comes down to a height.
    float FirstDepth(float height, float farthest) const {
        float first = farthest;
        for (int corner = 0; corner < 4; ++corner) {
            float top = At(corner, 0).y, end = At(corner, farthest).y;
            if (top <= height) return 0;
            if (end < height) first = std::min(first, farthest * (top - height) / (top - end));
        }
        return first;
    }
    // Where all of the view has come down to it.
    float LastDepth(float height, float farthest) const {
        float last = 0;
        for (int corner = 0; corner < 4; ++corner) {
            float top = At(corner, 0).y, end = At(corner, farthest).y;
            if (top <= height || end >= height) return farthest;
            last = std::max(last, farthest * (top - height) / (top - end));
        }
        return last;
    }

private:
    Mat3 toWorld;
    Vec3 from[4], to[4];
};

}

static void LookAt(View& sunView, Vec2 min, Vec2 max, float lowest, float highest) {
    sunView.projection = glm::ortho(min.x, max.x, min.y, max.y, -highest, -lowest);
}

// All that may throw a shadow into the view.
static View GatherCasters(const View& view, const Corners& corners, const Light& sun, DrawList& casters) {
    constexpr float Endless = 1e5f;
    View sunView = view;
    sunView.isShadow = true;
    sunView.layers = sun.layers;
    sunView.turn = glm::mat3_cast(glm::inverse(sun.GetTransform().Rotation()));
    for (int axis = 0; axis < 3; ++axis) sunView.turn[axis].z *= -1;
    Bounds seen = corners.Between(0, Quality::shadowDistance, sunView.turn);
    LookAt(sunView, seen.Min(), seen.Max(), seen.Min().z, seen.Max().z + Endless);
    casters.Gather(sunView);
    return sunView;
}

void ShadowMap::AddCasters(Fingerprint& print, const View& view, const Light& sun) {
    static DrawList& casters = *new DrawList;
    View sunView = GatherCasters(view, Corners(view), sun, casters);
    casters.AddTo(print, sunView);
    print.Add(Quality::shadowDistance);
}

// Texels half as large as a pixel keep edges straight; drawing in software makes do with one for each. None
// shows in very small pictures.
static int SideFor(const View& view) {
    constexpr int Smallest = 200, Step = 256, Largest = 4096;
    int pixels = int(std::max(view.viewport.size.x, view.viewport.size.y));
    int texels = pixels * (Window::IsSoftware() ? 1 : 2);
    return pixels < Smallest ? 0 : std::clamp((texels + Step / 2) / Step * Step, Step, Largest);
}

bool ShadowMap::Draw(const View& view, const Light& sun) {
    static DrawList& casters = *new DrawList;
    int used = SideFor(view);
    if (used == 0) return false;
    Corners corners(view);
    View sunView = GatherCasters(view, corners, sun, casters);
    std::optional<Bounds> shadows = casters.BoundsIn(sunView);
    if (!shadows) return false;

    View upright;
    upright.position = view.position;
    Bounds heights = *casters.BoundsIn(upright);
    // A view from above ends on the ground, a little below the lowest caster.
    float ground = std::min(heights.Min().y * 1.1f, 0.0f);
    float end = corners.LastDepth(ground, Quality::shadowDistance);
    float start = corners.FirstDepth(heights.Max().y, end);

    // Only where there are casters; in steps, so that the edges stand still while the view moves.
    Bounds area = corners.Between(start, end, sunView.turn);
    Vec2 min = glm::max(area.Min(), shadows->Min()), max = glm::min(area.Max(), shadows->Max());
    Vec2 center = (min + max) * 0.5f, half, world = sunView.turn * view.position;
    for (int axis = 0; axis < 2; ++axis) {
        float wanted = std::max(max[axis] - min[axis], 0.01f) * 0.5f * float(used) / float(used - 8);
        half[axis] = std::exp2(std::ceil(std::log2(wanted) * 8) / 8);
        float step = half[axis] * 2 / float(used);
        center[axis] = std::round((world[axis] + center[axis]) / step) * step - world[axis];
    }
    LookAt(sunView, center - half, center + half, shadows->Min().z, shadows->Max().z);

    MakeMemory(used);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.Id());
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, used, used);
    glClear(GL_DEPTH_BUFFER_BIT);
    sunView.viewport = {{0, 0}, Vec2(float(used))};
    casters.RunShadows(sunView, view, view.position.y + ground);
    casters.Clear();
    float share = float(used) / float(side);
    toMap = glm::scale(Mat4(1), Vec3(share, share, 1)) * glm::translate(Mat4(1), Vec3(0.5f)) *
            glm::scale(Mat4(1), Vec3(0.5f)) * sunView.projection * Mat4(sunView.turn);
    lastTexel = (float(used) - 0.5f) / float(side);
    return true;
}

// Several pictures of one frame share it, so it never shrinks.
void ShadowMap::MakeMemory(int wantedSide) {
    if (!texture.Make() && wantedSide <= side) return;
    side = wantedSide;
    framebuffer.Make();
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, side, side, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT,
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
