#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(Animator);

static std::vector<Animator*> running;

void Animator::OnEnabled() { running.push_back(this); }

void Animator::OnDisabled() {
    // Left in place as none: the list may be on its way through the frame.
    std::ranges::replace(running, this, nullptr);
    // An object that comes back starts anew; an animator that was switched off singly goes on.
    if (!object->IsActiveInScene()) playing = nullptr;
}

void Animator::RunAll() {
    for (size_t i = 0; i < running.size(); ++i) {
        Animator* animator = running[i];
        if (!animator) continue;
        Log::Guarded("Animator", [&] {
            animator->Advance(animator->unscaled ? Clock::UnscaledFrameTime() : Clock::FrameTime());
        });
    }
    std::erase(running, nullptr);
}

const Clip* Animator::FindClip(std::string_view id) const {
    for (auto& clip : clips)
        if (clip && clip->Id() == id) return clip.Get();
    if (!id.empty()) Log::Warning(object->name + " has no clip " + std::string(id));
    return nullptr;
}

Animator::Playable* Animator::Prepare(std::string_view id) {
    for (auto& playable : prepared)
        if (playable->clip->Id() == id) return playable.get();
    const Clip* clip = FindClip(id);
    if (!clip) return nullptr;
    Playable& playable = *prepared.emplace_back(std::make_unique<Playable>());
    playable.clip = clip;
    playable.next = FindClip(clip->next);
    playable.towards = FindClip(clip->towards);
    playable.length = clip->Length();
    playable.calls = clip->call;
    for (Clip::Call& call : playable.calls) call.at = std::min(call.at, playable.length);
    std::ranges::stable_sort(playable.calls, {}, &Clip::Call::at);
    for (const Clip::Move& move : clip->move)
        Log::Guarded(clip->name.c_str(), [&] { AddChannel(playable, move); });
    return &playable;
}

void Animator::AddChannel(Playable& playable, const Clip::Move& move) {
    std::string_view name = move.what;
    int axis = -1;
    if (size_t dot = name.rfind('.'); dot != std::string::npos && dot + 2 == name.size()) {
        for (std::string_view axes : {"xyzw", "rgba", "0123"})
            if (size_t found = axes.find(name.back()); found != std::string::npos) axis = int(found);
        name = name.substr(0, dot);
    }
    Object* target = object;
    if (size_t dot = name.rfind('.'); dot != std::string::npos) {
        target = object->Find(name.substr(0, dot));
        if (!target) throw Error(object->name + " has no part " + std::string(name.substr(0, dot)));
        name = name.substr(dot + 1);
    }
    auto find = [&] {
        if (name != "alpha") return Property(*target, name);
        try {
            return Property(*target, name);
        } catch (const Error&) {
            axis = 3;
            return Property(*target, "color");
        }
    };
    Property property = find();
    auto known = std::ranges::find(playable.targets, property, &Target::property);
    size_t index = size_t(known - playable.targets.begin());
    // Angles are kept from here on: read back, they would jump at 90 degrees.
    if (known == playable.targets.end()) playable.targets.push_back({property, property.Read()});
    const Clip::Move* towards = nullptr;
    if (playable.towards)
        for (const Clip::Move& other : playable.towards->move)
            if (other.what == move.what) towards = &other;
    playable.channels.push_back({index, axis, &move, towards});
}

void Animator::Play(const std::string& clip, float share) {
    if (!object->IsActiveInScene()) return;
    Playable* playable = Prepare(clip);
    if (!playable) return;
    playing = playable;
    time = (share > 1 ? share - std::floor(share) : std::max(share, 0.0f)) * playing->length;
    isPoseStale = true;
    nextCall = 0;
    while (nextCall < playing->calls.size() && playing->calls[nextCall].at < time) ++nextCall;
}

void Animator::SetFloat(const std::string& parameter, float value) {
    auto known = std::ranges::find(floats, parameter, &std::pair<std::string, float>::first);
    if (known == floats.end()) known = floats.insert(known, {parameter, 0});
    if (std::exchange(known->second, value) != value) isPoseStale = true;
}

float Animator::Blend() const {
    if (!playing->towards) return 0;
    auto known = std::ranges::find(floats, playing->clip->by, &std::pair<std::string, float>::first);
    return known == floats.end() ? 0 : Clamp01(known->second);
}

void Animator::CollectCalls(std::vector<const std::string*>& due) {
    auto& calls = playing->calls;
    for (; nextCall < calls.size() && calls[nextCall].at <= time; ++nextCall)
        due.push_back(&calls[nextCall].operation);
}

void Animator::Advance(float seconds) {
    if (!playing && playsAtStart && !clips.empty()) Play(std::string(clips.front()->Id()), 0);
    if (!playing) return;
    float length = playing->length, step = seconds * speed;
    // Both clips of a blend run through in the same time.
    if (playing->towards && length > 0) step *= length / Lerp(length, playing->towards->Length(), Blend());
    if (step != 0 && (time < length || playing->clip->loop)) {
        time += step;
        isPoseStale = true;
    }
    std::vector<const std::string*> due;
    CollectCalls(due);
    const Clip* next = playing->next;
    if (playing->clip->loop && length > 0) {
        while (time >= length) {
            time -= length;
            nextCall = 0;
            CollectCalls(due);
        }
    } else if (time >= length) {
        float rest = time - length;
        time = length;
        if (isPoseStale) ShowPose();
        // The pose may have switched the object itself off.
        if (next && playing) {
            Play(std::string(next->Id()), 0);
            time = rest;
            CollectCalls(due);
        }
    }
    if (isPoseStale && playing) ShowPose();
    for (const std::string* operation : due) {
        if (!IsAlive(GetIdentity())) return;
        Log::Guarded(object->name.c_str(), [&] {
            if (!object->Operate(*operation))
                throw Error("a clip calls " + *operation + ", which is missing");
        });
    }
}

void Animator::ShowPose() {
    isPoseStale = false;
    Playable& pose = *playing;
    for (Target& target : pose.targets)
        if (target.property.IsAlive() && !target.property.IsAngle()) target.value = target.property.Read();
    float blend = Blend();
    float otherTime = pose.towards && pose.length > 0 ? time * pose.towards->Length() / pose.length : 0;
    for (const Channel& channel : pose.channels) {
        bool isFlag = pose.targets[channel.property].property.IsFlag();
        auto valueOf = [&](const Clip::Move& move, float at) {
            if (!move.colors.colors.empty()) return Vec4(move.colors.At(at));
            return Vec4(isFlag ? move.keys.HeldAt(at) : move.keys.At(at));
        };
        Vec4 value = valueOf(*channel.move, time);
        if (channel.towards) value = Lerp(value, valueOf(*channel.towards, otherTime), blend);
        Vec4& target = pose.targets[channel.property].value;
        if (channel.axis < 0)
            target = value;
        else
            target[channel.axis] = value[channel.axis];
    }
    for (const Target& target : pose.targets)
        if (target.property.IsAlive()) target.property.Write(target.value);
}
