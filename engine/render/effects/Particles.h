#pragma once
#include "engine/core/math/Curve.h"
#include "engine/core/math/Random.h"
#include "engine/render/Renderer.h"
#include <optional>

// Many small things that come out of one place: smoke, sparks, dust, confetti. They start by themselves when
// their object becomes active, unless told not to.
class Particles : public Renderer {
public:
    // What new particles look like: one colour, any between two, or any of a gradient.
    struct StartColor {
        enum class Mode { One, Two, Gradient };
        Mode mode = Mode::One;
        Color color, other;
        Gradient gradient;

        Color Pick(float chance) const;
        FIELDS(mode, color, other, gradient)
    };
    enum class Shape { Cone, Ball, Disc }; // around the object; a cone opens forwards

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

    void Play(bool withChildren = true);
    // Those that are out live on.
    void StopEmitting(bool withChildren = true);
    void Clear(bool withChildren = true);
    // Until the last one has gone.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }
    // How many are out.
    int Count() const { return int(particles.size()); }
    // At once, also while it is stopped.
    void Emit(int count);
    // Lets time pass.
    void Advance(float seconds);
    // The same picture every time.
    void SetSeed(int newSeed);

    bool emits = true; // off: it plays on without new ones, but for bursts
    float rate = 10;   // a second
    float trail = 0;   // for each unit that its object moves
    float sizeMultiplier = 1;
    StartColor startColor;

    Bounds MeshBounds() const override;
    Bounds WorldBounds() const override { return bounds; }

protected:
    const Mesh* ShownMesh(const View& view) override;
    Mat4 ShownMatrix() const override;
    const char* UsualShader() const override { return "shaders#particle"; }

private:
    struct Particle {
        Vec3 position, velocity;
        float age = 0, lifetime = 1, size = 1, angle = 0, spin = 0;
        Color color;
    };
    void Add(float age);
    void Step(float seconds);
    void AddTrail();
    void FitBounds();
    float Chance(Vec2 range);

    Shape shape = Shape::Cone;
    float radius = 0.1f, angle = 15;
    bool startsItself = true, loops = true;
    float duration = 5;
    int burst = 0, most = 500;
    float width = 1; // to their length; narrow ones lie along their way
    Vec2 lifetime{1, 1}, speed{1, 1}, startSize{0.2f, 0.2f}, turn{0, 0}, spin{0, 0}; // from, to
    float gravity = 0, drag = 0;
    Curve sizeOverLife;
    Gradient colorOverLife;
    int seed = 0; // 0: another one each time

    std::vector<Particle> particles;
    SeededRandom chance{0};
    bool isEmitting = false;
    float played = 0, untilNext = 0;
    Vec3 lastPlace{0, 0, 0};
    float trailDue = 0;
    Mesh mesh;
    bool isMeshFresh = false; // made since time passed, for this place and view
    Mat4 meshPlace{1};
    Mat3 meshTurn{1};
    Bounds bounds;

    SCENE_FIELDS(emits, rate, trail, sizeMultiplier, startColor, shape, radius, angle, startsItself, loops,
                 duration, burst, most, lifetime, speed, startSize, width, turn, spin, gravity, drag,
                 sizeOverLife, colorOverLife, seed)
};
ENUM_NAMES(Particles::StartColor::Mode, One, Two, Gradient)
ENUM_NAMES(Particles::Shape, Cone, Ball, Disc)
