#include "game/core/sound/SoundSource.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "game/core/sound/MVSoundManager.h"

REGISTER_COMPONENT(SoundSource);

AudioSource& SoundSource::GetAudioSource() {
    if (!audioSource) audioSource = Get<AudioSource>();
    return *audioSource;
}

// Sounds are played before they have started, too.
float SoundSource::GetInitialVolume() {
    if (initialVolume < 0) {
        initialVolume = GetAudioSource().volume;
        GetAudioSource().spatialBlend = twoD ? 0 : 1;
    }
    return initialVolume;
}

void SoundSource::OnStarted() {
    GetInitialVolume();
    for (auto& clip : audioClips) clip->GetScore(); // now, not within the physics step that plays it first
    if (autoPlayOnStart) PlaySound();
}

void SoundSource::PlaySound(float delay) {
    if (audioClips.empty()) return;
    AudioSource& source = GetAudioSource();
    MVSoundManager::SetVolume(source, GetInitialVolume());
    if (randomBend != 0) source.pitch = 1 + Random::Range(-randomBend, randomBend);
    if (!source.IsEnabled() || (source.IsPlaying() && !Override)) return;
    source.clip = Random::Of(audioClips);
    source.PlayAfter(delay);
}

void SoundSource::StopSound() { GetAudioSource().Stop(); }

void SoundSource::SetVolume(float set) {
    GetInitialVolume();
    initialVolume = set;
    MVSoundManager::SetVolume(GetAudioSource(), set);
}

bool SoundSource::IsPlaying() { return GetAudioSource().IsPlaying(); }
