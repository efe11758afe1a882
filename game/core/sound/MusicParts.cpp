#include "game/core/sound/MusicParts.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/settings/MVLocalSettings.h"

REGISTER_COMPONENT(MusicParts);

// Made only when it is to be heard, it would come in late, and without its fade.
void MusicParts::OnStarted() {
    constexpr float StartTime = 0.5f; // the first picture comes first
    bool isSoonHeard = MVLocalSettings::musicVolume > 0 && !Clock::IsVirtual(); // there nothing is late
    if (isSoonHeard) Tweens::Call(this, StartTime, [this] { Get<AudioSource>()->clip->Prepare(); });
}

void MusicParts::PlayNext() {
    AudioSource& music = *Get<AudioSource>();
    double start = (heard + 1) % count * music.Length() / count;
    music.PlayAfter(-start); // as if it had begun so long ago
}

void MusicParts::OnLateUpdate() {
    const AudioSource& music = *Get<AudioSource>();
    if (music.IsPlaying()) heard = int(music.Position() / music.Length() * count);
}
