#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

class AudioVoice;

// Plays sounds. What plays, and how far it is, follows the real clock, whether anything is heard or not; the
// time scale does not matter. It ends when the source is switched off.
class AudioSource : public Component {
public:
    AudioSource();
    ~AudioSource() override;

    // These reach a playing sound as well; a new clip is heard from the next call on.
    AssetPtr<AudioClip> clip;
    float volume = 1, pitch = 1;
    bool loop = false;
    float spatialBlend = 0; // 1: heard from the object's place
    float reach = 10;       // distance up to which it has its full volume then
    std::string group;      // in the mixer
    float brightness = 1;   // share of the high tones

    // From the start, also when it plays already.
    void Play() { PlayAfter(0); }
    void PlayAfter(double realSeconds);
    void Stop();
    void Pause();
    void Resume();

    // Also while it waits to begin.
    bool IsPlaying() const { return playing && !isPaused; }
    // Seconds into the clip.
    double Position() const { return std::max(position, 0.0); }
    double Length() const { return clip ? clip->Length() : 0; }

    // A phase of the frame.
    static void RunAll();

    void OnDisabled() override { Stop(); }

private:
    void Advance();
    void Sound();

    AssetPtr<AudioClip> playing;
    double position = 0; // below 0 it waits
    double countedUpTo = 0;
    bool isPaused = false;
    std::unique_ptr<AudioVoice> voice;

    SCENE_FIELDS(clip, volume, pitch, loop, spatialBlend, reach, group)
    SCENE_OPERATIONS(Play, Stop)
};
