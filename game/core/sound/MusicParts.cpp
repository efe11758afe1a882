#include "game/core/sound/MusicParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(MusicParts);

void MusicParts::PlayNext() {
    AudioSource& music = *Get<AudioSource>();
    double start = (heard + 1) % count * music.Length() / count;
    music.PlayAfter(-start); // as if it had begun so long ago
}

void MusicParts::OnLateUpdate() {
    const AudioSource& music = *Get<AudioSource>();
    if (music.IsPlaying()) heard = int(music.Position() / music.Length() * count);
}
