#pragma once
#include "engine/core/math/Math.h"
#include <functional>
#include <memory>
#include <span>

class AudioBuffer;
class AudioClip;

// What is heard of one playing source. It never clicks, wherever it begins and ends.
class AudioVoice {
public:
    struct State {
        float volume = 1, pitch = 1;
        bool loops = false;
        bool isPlaced = false; // in the world, else heard everywhere
        Vec3 place{0, 0, 0};
        float reach = 1;                   // distance up to which it has its full volume
        float lowTones = 1, highTones = 1; // shares that are left
    };

    ~AudioVoice();
    void Set(const State& state);

private:
    friend class AudioDevice;
    AudioVoice(std::shared_ptr<AudioBuffer> buffer, double position, const State& state);

    std::shared_ptr<AudioBuffer> buffer;
    unsigned source = 0;
};

// The machine's sound. On virtual time, or where there is none, everything goes on in silence.
class AudioDevice {
public:
    // None without a device, and while the clip is still being made.
    static std::unique_ptr<AudioVoice> Start(const AudioClip& clip, double position,
                                             const AudioVoice::State& state);
    static void SetListener(const Vec3& position, const Quat& rotation);

    // On virtual time: from now on all sound is mixed into memory, frame by frame, left and right in turn.
    struct Recorder {
        static constexpr int Rate = 44100;
        std::function<void(std::span<const float>)> onSamples;
        std::function<void(const AudioClip&)> onStart;
    };
    static void Record(Recorder recorder);

    // Once a frame.
    static void Run();
    static void Close();

private:
    static bool IsOpen();
};
