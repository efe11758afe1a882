#include "engine/render/effects/Particles.h"
#include "engine/core/time/Clock.h"
#include "engine/render/View.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>

REGISTER_COMPONENT(Particles, Renderer);

Color Particles::StartColor::Pick(float chance) const {
    switch (mode) {
    case Mode::Two:
        return Lerp(color, other, chance);
    case Mode::Gradient:
        return gradient.At(chance);
    default:
        return color;
    }
}

void Particles::OnEnabled() {
    Renderer::OnEnabled();
    particles.reserve(size_t(std::clamp(most, 0, 64))); // a burst in a physics step shall take no memory
    if (startsItself) Play(false);
}

void Particles::OnDisabled() {
    Renderer::OnDisabled();
    StopEmitting(false);
    Clear(false);
}

void Particles::OnLateUpdate() { Step(Clock::FrameTime()); }

void Particles::Play(bool withChildren) {
    if (withChildren)
        for (Particles* other : object->GetAllInChildren<Particles>()) other->Play(false);
    if (std::exchange(isEmitting, true)) return;
    SetSeed(seed);
    played = untilNext = 0;
    lastPlace = GetTransform().Position();
    Emit(burst);
}

void Particles::StopEmitting(bool withChildren) {
    isEmitting = false;
    if (withChildren)
        for (Particles* other : object->GetAllInChildren<Particles>()) other->StopEmitting(false);
}

void Particles::Clear(bool withChildren) {
    particles.clear();
    isMeshFresh = false;
    if (withChildren)
        for (Particles* other : object->GetAllInChildren<Particles>()) other->Clear(false);
}

void Particles::SetSeed(int newSeed) {
    seed = newSeed;
    chance = SeededRandom(seed ? seed : Random::Range(1, 1 << 30));
}

float Particles::Chance(Vec2 range) {
    return LerpUnclamped(range.x, range.y, float(chance.Next(1 << 20)) / (1 << 20));
}

void Particles::Emit(int count) {
    for (int i = 0; i < count; ++i) Add(0);
    isMeshFresh = false;
    FitBounds();
}

void Particles::Add(float age) {
    if (int(particles.size()) >= most) return;
    float around = Chance({0, 2 * Pi}), out = std::sqrt(Chance({0, 1}));
    Vec3 side(std::cos(around), std::sin(around), 0), from = side * (out * radius), direction = Forward;
    if (shape == Shape::Cone) {
        float lean = out * angle * Radians;
        direction = Vec3(0, 0, std::cos(lean)) + side * std::sin(lean);
    } else if (shape == Shape::Disc) {
        direction = side;
    } else {
        float height = Chance({-1, 1});
        direction = side * std::sqrt(1 - height * height) + Vec3(0, 0, height);
        from = direction * (std::cbrt(Chance({0, 1})) * radius);
    }

    const Transform& transform = GetTransform();
    Particle particle;
    particle.position = transform.PointToWorld(from);
    particle.velocity = transform.DirectionToWorld(direction * Chance(speed)) * transform.Scale().x;
    particle.position += particle.velocity * age;
    particle.age = age;
    particle.lifetime = std::max(Chance(lifetime), 0.001f);
    particle.size = Chance(startSize) * sizeMultiplier;
    particle.angle = Chance(turn);
    particle.spin = Chance(spin);
    particle.color = startColor.Pick(Chance({0, 1}));
    particles.push_back(particle);
}

void Particles::Advance(float seconds) {
    constexpr float Longest = 0.05f; // of one step, so that curved ways stay curved
    for (; seconds > 0; seconds -= Longest) Step(std::min(seconds, Longest));
}

void Particles::Step(float seconds) {
    if (seconds <= 0 || !IsPlaying()) return;
    isMeshFresh = false;
    float scale = GetTransform().Scale().x;
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity.y -= gravity * scale * seconds;
        particle.velocity *= std::max(1 - drag * seconds, 0.0f);
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });

    if (isEmitting) {
        played += seconds;
        if (emits && rate > 0)
            for (untilNext -= seconds; untilNext <= 0; untilNext += 1 / rate) Add(-untilNext);
        if (trail > 0) AddTrail();
        if (played >= duration) {
            isEmitting = loops;
            played -= duration;
            if (loops) Emit(burst);
        }
    }
    FitBounds();
}

// Evenly along the way since the last step.
void Particles::AddTrail() {
    constexpr float Jump = 10; // it was put somewhere else
    Vec3 place = GetTransform().Position(), way = place - std::exchange(lastPlace, place);
    float length = glm::length(way);
    if (!emits || length > Jump) return;
    trailDue += length * trail;
    for (; trailDue >= 1; --trailDue) {
        size_t before = particles.size();
        Add(0);
        if (particles.size() > before) particles.back().position -= way * (trailDue - 1) / (length * trail);
    }
}

void Particles::FitBounds() {
    if (particles.empty()) return;
    Vec3 min(INFINITY), max(-INFINITY);
    float largest = 0;
    for (const Particle& particle : particles) {
        min = glm::min(min, particle.position);
        max = glm::max(max, particle.position);
        largest = std::max(largest, particle.size);
    }
    bounds = BoundsOf(min, max);
    bounds.extents += largest * GetTransform().Scale().x;
}

Bounds Particles::MeshBounds() const { return {GetTransform().PointToLocal(bounds.center), bounds.extents}; }

// Corners are relative to the object's place, which keeps them exact far away from the world's centre.
Mat4 Particles::ShownMatrix() const { return glm::translate(Mat4(1), GetTransform().Position()); }

const Mesh* Particles::ShownMesh(const View& view) {
    if (particles.empty()) return nullptr;
    if (isMeshFresh && meshPlace == GetTransform().Matrix() && (width == 1 || meshTurn == view.turn))
        return &mesh;
    isMeshFresh = true;
    meshPlace = GetTransform().Matrix();
    meshTurn = view.turn;
    Vec3 origin = GetTransform().Position();
    float scale = GetTransform().Scale().x;
    mesh.Clear();
    for (const Particle& particle : particles) {
        float share = particle.age / particle.lifetime, half = particle.size * scale * 0.5f;
        if (!sizeOverLife.Keys().empty()) half *= sizeOverLife.At(share);
        Vertex corner;
        corner.position = particle.position - origin;
        Color color = particle.color;
        if (!colorOverLife.colors.empty() || !colorOverLife.alphas.empty())
            color = Color(Vec4(color) * Vec4(colorOverLife.At(share)));
        corner.color = color;
        // The program moves the corners apart, towards the camera's right and up.
        float turn = particle.angle * Radians;
        if (width < 1) {
            Vec3 way = view.turn * particle.velocity;
            turn += std::atan2(-way.x, way.y);
        }
        Vec2 up = Vec2(-std::sin(turn), std::cos(turn)) * half, right = Vec2(up.y, -up.x) * width;
        auto at = [&](float x, float y) {
            corner.uv = {x, y};
            corner.uv1 = right * (x * 2 - 1) + up * (y * 2 - 1);
            return corner;
        };
        mesh.AddQuad(at(0, 0), at(0, 1), at(1, 1), at(1, 0));
    }
    return &mesh;
}
