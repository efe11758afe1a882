#include "game/core/sound/MVSoundManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/core/sound/MusicParts.h"
#include "game/core/sound/SoundSource.h"
#include "services/platform/IVolumeUtilitiesProvider.h"

REGISTER_COMPONENT(MVSoundManager);

void MVSoundManager::Play(Ref<SoundSource> MVSoundManager::* sound, float delay) {
    if (MVManagers::instance && MVManagers::instance->mvSoundManager)
        (MVManagers::instance->mvSoundManager.Get()->*sound)->PlaySound(delay);
}

void MVSoundManager::PlayGainSounds(float wait) {
    Play(&MVSoundManager::ss_ToolboxOpenRessources);
    SoundSource& count = *MVManagers::instance->mvSoundManager->ss_ToolboxOpenCount;
    if (!count.IsPlaying()) count.PlaySound(wait);
}

void MVSoundManager::SetVolume(AudioSource& sound, float share) {
    sound.volume = share * MVLocalSettings::soundEffectVolume;
}

void MVSoundManager::SetVolume(EngineSound& engine, float share) {
    engine.masterVolume = share * MVLocalSettings::soundEffectVolume;
}

void MVSoundManager::RespectMute() {
    if (VolumeUtilities) VolumeUtilities->RespectMute();
}

static void Begin(AudioSource& music) {
    auto* parts = music.Get<MusicParts>();
    parts ? parts->PlayNext() : music.Play();
}

void MVSoundManager::PlayMusic(MUSICTYPE type) {
    for (Music& track : musicList) {
        if (!track.audioSource) continue;
        AudioSource& source = *track.audioSource;
        Tweens::Cancel(source); // an older fade would silence what this one raises
        bool isWanted = track.type == type;
        if (source.volume == 0 && !isWanted) {
            source.Stop();
            continue;
        }
        if (!source.IsPlaying()) Begin(source);
        Tweens::Value(&source, source.volume, isWanted, 1, [&source](float value) {
            source.volume = MVLocalSettings::musicVolume * value;
        }).OnComplete([&source] {
            if (source.volume == 0) source.Stop();
        });
    }
}
