#pragma once
#include "engine/animation/Clip.h"
#include "engine/animation/Property.h"

// Plays clips on its object, one at a time. A clip starts by its name, or by a trigger of that name; the
// first one starts by itself when the object becomes active.
class Animator : public Component {
public:
    // From its start, also when it plays already. Lost while the object is inactive.
    void Trigger(const std::string& clip) { Play(clip, 0); }
    // From a share of its length; above 1 it wraps.
    void Play(const std::string& clip, float share);
    void SetFloat(const std::string& parameter, float value);
    // Moves on at once, calls included.
    void Advance(float seconds);

    // The clip that plays or has ended last; empty when there was none since the object became active.
    std::string_view State() const { return playing ? playing->clip->Id() : std::string_view(); }
    // The object has been active before.
    bool IsInitialised() const { return isInitialised; }

    std::vector<AssetPtr<Clip>> clips;
    float speed = 1; // 0 holds
    bool unscaled = false;
    bool playsAtStart = true;

    // A phase of the frame.
    static void RunAll();

    void OnCreated() override { isInitialised = true; }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // One number that moves: an axis of a property, or all of them.
    struct Channel {
        size_t property;
        int axis;
        const Clip::Move* move;
        const Clip::Move* towards; // in the clip that this one passes over into
    };
    struct Target {
        Property property;
        Vec4 value;
    };
    struct Playable {
        const Clip* clip;
        const Clip* next;
        const Clip* towards;
        float length;
        std::vector<Clip::Call> calls; // in the order of their times
        std::vector<Channel> channels;
        std::vector<Target> targets;
    };

    const Clip* FindClip(std::string_view id) const;
    Playable* Prepare(std::string_view id);
    void AddChannel(Playable& playable, const Clip::Move& move);
    float Blend() const;
    void CollectCalls(std::vector<const std::string*>& due);
    void ShowPose();

    std::vector<std::unique_ptr<Playable>> prepared;
    Playable* playing = nullptr;
    float time = 0; // since the start of the present pass
    size_t nextCall = 0;
    std::vector<std::pair<std::string, float>> floats;
    bool isPoseStale = false, isInitialised = false;

    SCENE_FIELDS(clips, speed, unscaled, playsAtStart)
    SCENE_OPERATIONS(Trigger)
};
