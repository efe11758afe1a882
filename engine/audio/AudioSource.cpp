/*
 * Moves playing sources along their clips by the real clock and lets the device's voices follow.
 * PlayAfter enters a source in a shared list, RunAll advances the list once a frame, and Stop
 * takes the source out again. The position is counted here and not read from the device, so
 * playing goes on where there is no voice.
 */
#include "engine/audio/AudioSource.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(AudioSource);

static std::vector<AudioSource*> sources; // those that play

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() = default;

void AudioSource::PlayAfter(double realSeconds) {
    Stop();
    if (!clip || !IsActiveAndEnabled()) return;
    playing = clip;
    position = -realSeconds;
    countedUpTo = Clock::RealSeconds();
    sources.push_back(this);
}

void AudioSource::Stop() {
    // Advance may call this while RunAll walks the list, so the entry is only blanked; RunAll
    // erases it afterwards.
    std::ranges::replace(sources, this, nullptr);
    playing = nullptr;
    voice = nullptr;
    isPaused = false;
    position = 0;
}

void AudioSource::Pause() {
    isPaused = bool(playing);
    voice = nullptr;
}

void AudioSource::Resume() {
    // Counting restarts at the present, else the length of the pause would be added to the
    // position.
    if (std::exchange(isPaused, false)) countedUpTo = Clock::RealSeconds();
}

void AudioSource::RunAll() {
    if (AudioListener* ears = AudioListener::Present())
        AudioDevice::SetListener(ears->GetTransform().Position(), ears->GetTransform().Rotation());
    for (AudioSource* source : sources)
        if (source && !source->isPaused) source->Advance();
    std::erase(sources, nullptr);
    AudioDevice::Run();
}

void AudioSource::Advance() {
    double now = Clock::RealSeconds(), passed = now - std::exchange(countedUpTo, now);
    // The wait runs at plain speed: from -0.1, a step of 0.3 s leads to 0.2 at any pitch.
    position += position < 0 ? passed : passed * pitch;
    if (position < 0) return;
    double length = playing->Length();
    if (position >= length) {
        if (!loop) return Stop();
        position = std::fmod(position, length);
    }
    Sound();
}

void AudioSource::Sound() {
    auto tones = AudioMixer::Of(group);
    AudioVoice::State state{.volume = volume,
                            .pitch = pitch,
                            .loops = loop,
                            .isPlaced = spatialBlend > 0,
                            .place = GetTransform().Position(),
                            .reach = reach,
                            .lowTones = tones.low,
                            .highTones = tones.high * brightness};
    if (voice)
        voice->Set(state);
    else if (volume > 0)
        voice = AudioDevice::Start(*playing, position, state);
}
