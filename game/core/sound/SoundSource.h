#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class AudioClip;
class AudioSource;

// A sound of the game, played through the audio source on the same object as loud as the player wants it. Of
// several clips one is chosen each time.
class SoundSource : public Component {
public:
    void PlaySound(float delay = 0);
    void StopSound();
    // As a share of the player's setting.
    void SetVolume(float set);
    bool IsPlaying();
    AudioSource& GetAudioSource();

    void OnStarted() override;

private:
    float GetInitialVolume();

    std::vector<AssetPtr<AudioClip>> audioClips;
    bool Override = false; // begins anew when it plays already
    bool twoD = true;
    float randomBend = 0; // of the pitch, up and down
    bool autoPlayOnStart = false;

    Ref<AudioSource> audioSource;
    float initialVolume = -1; // not read yet

    SCENE_FIELDS(audioClips, Override, twoD, randomBend, autoPlayOnStart)
    SCENE_OPERATIONS(PlaySound, StopSound)
};
