#include "engine/scene/motion/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>
#include <memory>

static std::vector<std::unique_ptr<Tween>> all;

float Eased(Ease ease, float t) {
    switch (ease) {
    case Ease::QuadIn:
        return t * t;
    case Ease::QuadOut:
        return 1 - (1 - t) * (1 - t);
    case Ease::QuadInOut:
        return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::Spring:
        return 1 - std::pow(1 - t, 4.0f) * std::cos(2 * Pi * t);
    case Ease::CubicIn:
        return t * t * t;
    case Ease::BackIn:
        return t * t * (2.70158f * t - 1.70158f);
    default:
        return t;
    }
}

Tween& Tween::Delay(float seconds) { return delay = seconds, *this; }
Tween& Tween::With(Ease newEase) { return ease = newEase, *this; }
Tween& Tween::With(const Curve& newCurve) { return curve = newCurve, *this; }
Tween& Tween::Unscaled() { return isUnscaled = true, *this; }
Tween& Tween::BackAndForth() { return isEndless = true, *this; }
Tween& Tween::OnStart(std::function<void()> action) { return onStart = std::move(action), *this; }
Tween& Tween::OnComplete(std::function<void()> action) { return onComplete = std::move(action), *this; }

Tween& Tweens::Make(const Entity* target, float seconds, std::function<void(float)> apply) {
    Tween& tween = *all.emplace_back(std::make_unique<Tween>());
    if (target) {
        tween.target = target->GetIdentity();
        tween.hasTarget = true;
    }
    tween.madeAt = Clock::Time();
    tween.madeAtUnscaled = Clock::UnscaledTime();
    tween.duration = seconds;
    tween.apply = std::move(apply);
    return tween;
}

Tween& Tweens::Property(const Entity& target, std::function<Vec4()> read, const Vec4& to, float seconds,
                        std::function<void(const Vec4&)> write) {
    auto from = std::make_shared<Vec4>();
    Tween& tween = Make(&target, seconds, [from, to, write = std::move(write)](float share) {
        write(share == 1 ? to : LerpUnclamped(*from, to, share));
    });
    tween.begin = [from, read = std::move(read)] { *from = read(); };
    return tween;
}

Tween& Tweens::Value(const Entity* target, float from, float to, float seconds,
                     std::function<void(float)> step) {
    return Make(target, seconds, [from, to, step = std::move(step)](float share) {
        step(share == 1 ? to : from + (to - from) * share);
    });
}

Tween& Tweens::Call(const Entity* target, float seconds, std::function<void()> action) {
    return Make(target, 0, nullptr).Delay(seconds).OnComplete(std::move(action));
}

Tween& Tweens::MoveLocal(Object& object, const Vec3& to, float seconds) {
    Transform& place = object.transform;
    return Property(
        object, [&place] { return Vec4(place.LocalPosition(), 0); }, Vec4(to, 0), seconds,
        [&place](const Vec4& value) { place.SetLocalPosition(Vec3(value)); });
}

Tween& Tweens::Move(Object& object, const Vec3& to, float seconds) {
    Transform& place = object.transform;
    return Property(
        object, [&place] { return Vec4(place.Position(), 0); }, Vec4(to, 0), seconds,
        [&place](const Vec4& value) { place.SetPosition(Vec3(value)); });
}

Tween& Tweens::MoveLocalAxis(Object& object, int axis, float to, float seconds) {
    Transform& place = object.transform;
    return Property(
        object, [&place, axis] { return Vec4(place.LocalPosition()[axis]); }, Vec4(to), seconds,
        [&place, axis](const Vec4& value) {
            Vec3 position = place.LocalPosition();
            position[axis] = value.x;
            place.SetLocalPosition(position);
        });
}

Tween& Tweens::MoveAlong(Object& object, const std::vector<Vec3>& points, float seconds) {
    if (points.size() < 4) throw Error("a smooth way needs four points, the ends given twice");
    return Make(&object, seconds, [&object, points](float share) {
        float place = Clamp01(share) * float(points.size() - 3);
        size_t i = std::min(size_t(place), points.size() - 4);
        object.transform.SetPosition(
            Smooth(points[i], points[i + 1], points[i + 2], points[i + 3], place - float(i)));
    });
}

Tween& Tweens::Scale(Object& object, const Vec3& to, float seconds) {
    Transform& place = object.transform;
    return Property(
        object, [&place] { return Vec4(place.LocalScale(), 0); }, Vec4(to, 0), seconds,
        [&place](const Vec4& value) { place.SetLocalScale(glm::max(Vec3(value), 0.0f)); });
}

Tween& Tweens::ScaleAxis(Object& object, int axis, float to, float seconds) {
    Transform& place = object.transform;
    return Property(
        object, [&place, axis] { return Vec4(place.LocalScale()[axis]); }, Vec4(to), seconds,
        [&place, axis](const Vec4& value) {
            Vec3 scale = place.LocalScale();
            scale[axis] = value.x;
            place.SetLocalScale(scale);
        });
}

Tween& Tweens::Rotate(Object& object, const Quat& toLocal, float seconds) {
    auto from = std::make_shared<Quat>();
    Transform& place = object.transform;
    Tween& tween = Make(&object, seconds, [from, toLocal, &place](float share) {
        place.SetLocalRotation(share == 1 ? toLocal : glm::slerp(*from, toLocal, share));
    });
    tween.begin = [from, &place] { *from = place.LocalRotation(); };
    return tween;
}

Tween& Tweens::Turn(Object& object, const Vec3& axis, float degrees, float seconds) {
    auto from = std::make_shared<Quat>();
    Transform& place = object.transform;
    Tween& tween = Make(&object, seconds, [from, axis, degrees, &place](float share) {
        place.SetLocalRotation(*from * AngleAxis(degrees * share, axis));
    });
    tween.begin = [from, &place] { *from = place.LocalRotation(); };
    return tween;
}

Tween& Tweens::MoveAnchored(Object& object, Vec2 to, float seconds) {
    RectTransform& rect = object.GetRect();
    return Property(
        object, [&rect] { return Vec4(rect.AnchoredPosition(), 0, 0); }, Vec4(to, 0, 0), seconds,
        [&rect](const Vec4& value) { rect.SetAnchoredPosition(Vec2(value)); });
}

Tween& Tweens::MoveAnchoredX(Object& object, float to, float seconds) {
    RectTransform& rect = object.GetRect();
    return Property(
        object, [&rect] { return Vec4(rect.AnchoredPosition().x); }, Vec4(to), seconds,
        [&rect](const Vec4& value) { rect.SetAnchoredPosition({value.x, rect.AnchoredPosition().y}); });
}

Tween& Tweens::MoveAnchoredY(Object& object, float to, float seconds) {
    RectTransform& rect = object.GetRect();
    return Property(
        object, [&rect] { return Vec4(rect.AnchoredPosition().y); }, Vec4(to), seconds,
        [&rect](const Vec4& value) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, value.x}); });
}

Tween& Tweens::Size(Object& object, Vec2 to, float seconds) {
    RectTransform& rect = object.GetRect();
    return Property(
        object, [&rect] { return Vec4(rect.Size(), 0, 0); }, Vec4(to, 0, 0), seconds,
        [&rect](const Vec4& value) { rect.SetSize(Vec2(value)); });
}

void Tweens::Cancel(const Entity& target) {
    for (auto& tween : all)
        if (tween->hasTarget && tween->target == target.GetIdentity()) tween->End();
}

void Tweens::Cancel(const Ref<Tween>& tween) {
    if (tween) tween->End();
}

void Tweens::CancelAll(const Object& object) {
    Cancel(object);
    for (auto& component : object.Components()) Cancel(*component);
}

bool Tweens::IsTweened(const Entity& target) {
    return std::ranges::any_of(all, [&](auto& tween) {
        return tween->hasTarget && tween->target == target.GetIdentity() &&
               Entity::IsAlive(tween->GetIdentity());
    });
}

void Tweens::Step(Tween& tween) {
    double passed =
        (tween.isUnscaled ? Clock::UnscaledTime() - tween.madeAtUnscaled : Clock::Time() - tween.madeAt);
    float time = float(passed - tween.delay);
    if (time < 0) return;
    if (!tween.hasBegun) {
        tween.hasBegun = true;
        if (tween.onStart) tween.onStart();
        if (tween.begin) tween.begin();
    }
    bool isOver = !tween.isEndless && time >= tween.duration;
    float share = isOver || tween.duration <= 0 ? 1 : time / tween.duration;
    if (tween.isEndless) share = 1 - std::abs(std::fmod(share, 2.0f) - 1);
    // A curve may end elsewhere than at 1; the eases end there exactly.
    float eased = tween.curve.Keys().empty() ? isOver ? 1 : Eased(tween.ease, share) : tween.curve.At(share);
    if (tween.apply) tween.apply(eased);
    if (!isOver || !Entity::IsAlive(tween.GetIdentity())) return;
    tween.End();
    if (tween.onComplete) tween.onComplete();
}

void Tweens::Run() {
    size_t count = all.size();
    for (size_t i = 0; i < count; ++i) {
        Tween& tween = *all[i];
        if (!Entity::IsAlive(tween.GetIdentity())) continue;
        if (tween.hasTarget && !Entity::IsAlive(tween.target))
            tween.End();
        else if (!Log::Guarded("tween", [&] { Step(tween); }))
            tween.End();
    }
    std::erase_if(all, [](auto& tween) { return !Entity::IsAlive(tween->GetIdentity()); });
}

void Tweens::Clear() { all.clear(); }
