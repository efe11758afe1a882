#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Curve.h"
#include <functional>
#include <string_view>
#include <vector>

class Object;

enum class Ease { Linear, QuadIn, QuadOut, QuadInOut, Spring, CubicIn, BackIn };
// Spring and back leave 0 to 1 on their way.
float Eased(Ease ease, float share);

// A change over time. Options are set on the reference that the call returns:
//     Tweens::Scale(*object, Vec3(1), 0.2f).Delay(0.1f).With(Ease::Spring).OnComplete([] { ... });
class Tween : public Entity {
public:
    Tween& Delay(float seconds);
    Tween& With(Ease newEase);
    Tween& With(const Curve& newCurve);
    // Untouched by the time scale.
    Tween& Unscaled();
    // Endless, back and forth.
    Tween& BackAndForth();
    Tween& OnStart(std::function<void()> action);
    Tween& OnComplete(std::function<void()> action);

private:
    friend class Tweens;
    void End() { MarkDead(UINT32_MAX); }

    Identity target;
    bool hasTarget = false, isUnscaled = false, isEndless = false, hasBegun = false;
    double madeAt = 0, madeAtUnscaled = 0;
    float delay = 0, duration = 0;
    Ease ease = Ease::Linear;
    Curve curve;
    std::function<void()> begin; // reads the start value
    std::function<void(float)> apply;
    std::function<void()> onStart, onComplete;
};

// They run on while their target is inactive, and vanish with it without a word.
class Tweens {
public:
    static Tween& MoveLocal(Object& object, const Vec3& to, float seconds);
    static Tween& Move(Object& object, const Vec3& to, float seconds);
    // One axis, 0 to 2, of the local position.
    static Tween& MoveLocalAxis(Object& object, int axis, float to, float seconds);
    // Smoothly through the points in the world; the ends are given twice.
    static Tween& MoveAlong(Object& object, const std::vector<Vec3>& points, float seconds);
    // Never below 0: what springs to nothing must not turn over on its way.
    static Tween& Scale(Object& object, const Vec3& to, float seconds);
    static Tween& Scale(Object& object, float to, float seconds) { return Scale(object, Vec3(to), seconds); }
    static Tween& ScaleAxis(Object& object, int axis, float to, float seconds);
    static Tween& Rotate(Object& object, const Quat& toLocal, float seconds);
    static Tween& Turn(Object& object, const Vec3& axis, float degrees, float seconds);

    // Screen objects.
    static Tween& MoveAnchored(Object& object, Vec2 to, float seconds);
    static Tween& MoveAnchoredX(Object& object, float to, float seconds);
    static Tween& MoveAnchoredY(Object& object, float to, float seconds);
    static Tween& Size(Object& object, Vec2 to, float seconds);

    // From and to are taken at the call.
    static Tween& Value(const Entity* target, float from, float to, float seconds,
                        std::function<void(float)> step);
    // Any property of the target: its start value is read when the delay is over.
    static Tween& Property(const Entity& target, std::function<Vec4()> read, const Vec4& to, float seconds,
                           std::function<void(const Vec4&)> write);
    static Tween& Call(const Entity* target, float seconds, std::function<void()> action);

    // Pending ones too, without their last callback.
    static void Cancel(const Entity& target);
    static void Cancel(const Ref<Tween>& tween);
    // Also those that were started on its components.
    static void CancelAll(const Object& object);
    static bool IsTweened(const Entity& target);

    // A phase of the frame.
    static void Run();
    static void Clear();

private:
    static Tween& Make(const Entity* target, float seconds, std::function<void(float)> apply);
    static void Step(Tween& tween);
};
