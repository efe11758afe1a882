/*
 * Gives each layer a looping source of its own and keeps them playing side by side, so that a
 * change of speed only moves volumes and pitches. OnEnabled makes the sources where there are none
 * yet and starts them; OnLateUpdate then lets rpm and load follow what the game wrote and mixes
 * the layers from them.
 */
#include "engine/audio/EngineSound.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(EngineSound);

AudioSource& EngineSound::AddSource(const AssetPtr<AudioClip>& clip) {
    AudioSource& source = object->Add<AudioSource>();
    source.clip = clip;
    source.loop = true;
    source.volume = 0;
    return source;
}

void EngineSound::OnEnabled() {
    if (sources.empty()) {
        for (const Layer& layer : layers) {
            sources.emplace_back(&AddSource(layer.clip));
            sources.back()->group = "Engine";
        }
        if (wind) windSource = &AddSource(wind);
    }
    rpm = currentRpm.value_or(minimumRpm);
    for (auto& source : sources) source->Play();
    if (windSource) windSource->Play();
}

void EngineSound::OnDisabled() {
    for (auto& source : sources)
        if (source) source->Stop();
    if (windSource) windSource->Stop();
}

void EngineSound::OnLateUpdate() {
    // A motor has weight: no value that is written jumps.
    float follow = 1 - std::exp(-20 * Clock::UnscaledFrameTime());
    // At 60 frames a second follow is about 0.28; the exponential keeps the pace the same at other
    // frame rates.
    rpm = Lerp(rpm, std::clamp(currentRpm.value_or(minimumRpm), 0.0f, rpmLimit), follow);
    load = Lerp(load, gasPedal && !isShifting ? 1.0f : 0.0f, follow);

    float volume = masterVolume * Lerp(0.55f, 1.0f, load) * Lerp(0.6f, 1.0f, rpm / rpmLimit) *
                   InverseLerp(0, minimumRpm * 0.8f, rpm); // dies away below its idling speed
    for (size_t i = 0; i < sources.size(); ++i) {
        if (!sources[i]) continue;
        float share = 1;
        if (i > 0 && rpm < layers[i].rpm) share = InverseLerp(layers[i - 1].rpm, layers[i].rpm, rpm);
        if (i + 1 < layers.size() && rpm > layers[i].rpm)
            share = 1 - InverseLerp(layers[i].rpm, layers[i + 1].rpm, rpm);
        // Square roots keep the summed power even: between layers at 1000 and 3000, a speed of
        // 1500 gives shares of 0.75 and 0.25, thus volumes of 0.87 and 0.5.
        sources[i]->volume = volume * std::sqrt(share);
        sources[i]->pitch = std::max(rpm, minimumRpm * 0.4f) / layers[i].rpm;
        sources[i]->brightness = Lerp(0.35f, 1.0f, load);
    }
    if (windSource) windSource->volume = masterVolume * 0.4f * std::pow(Clamp01(speed / topSpeed), 2.0f);
}
