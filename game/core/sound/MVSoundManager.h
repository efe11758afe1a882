#pragma once
#include "engine/scene/Component.h"

class AudioSource;
class EngineSound;
class IVolumeUtilitiesProvider;
class SoundSource;

enum class MUSICTYPE { NONE, LOBBY, DIZIVUZER };
ENUM_NAMES(MUSICTYPE, NONE, LOBBY, DIZIVUZER)

// Plays the music, and has the sounds that all screens share.
class MVSoundManager : public Component {
public:
    struct Music {
        MUSICTYPE type = MUSICTYPE::NONE;
        Ref<AudioSource> audioSource;

        FIELDS(type, audioSource)
    };

    static inline IVolumeUtilitiesProvider* VolumeUtilities = nullptr; // only on devices with a mute switch

    Ref<SoundSource> ss_ButtomClick, ss_ButtomBack, ss_Swipe, ss_PanelFadeIn, ss_DriveCar, ss_CarBump,
        ss_FoldIn, ss_FoldOut, ss_Pop, ss_PayGreens, ss_CarScrap, ss_Reward, ss_ToolboxShake,
        ss_ToolboxOpenCar, ss_ToolboxOpenAccessory, ss_ToolboxOpenRessources, ss_ToolboxOpenCount,
        ss_ToolboxClick, ss_ToolboxCountParts, ss_ToolboxToolsMultiplier, ss_ToolboxSummery, ss_Notification,
        ss_NotificationGood, ss_NotificationBad, ss_CountUpXP, ss_GainXP, ss_LevelUpReady, ss_LevelUpStart,
        ss_LevelUpLoop;

    // One of the sounds above. Silent while there is no manager.
    static void Play(Ref<SoundSource> MVSoundManager::* sound, float delay = 0);
    // Greens or tools fly off, and are counted after the wait.
    static void PlayGainSounds(float wait);
    // As loud as the player wants sounds, or a share of that.
    static void SetVolume(AudioSource& sound, float share = 1);
    static void SetVolume(EngineSound& engine, float share = 1);
    // For those who start the camera, which makes some devices forget their mute switch.
    static void RespectMute();
    // Fades over to the music of that kind, in a second of game time.
    void PlayMusic(MUSICTYPE type);

private:
    std::vector<Music> musicList;

    SCENE_FIELDS(musicList, ss_ButtomClick, ss_ButtomBack, ss_Swipe, ss_PanelFadeIn, ss_DriveCar, ss_CarBump,
                 ss_FoldIn, ss_FoldOut, ss_Pop, ss_PayGreens, ss_CarScrap, ss_Reward, ss_ToolboxShake,
                 ss_ToolboxOpenCar, ss_ToolboxOpenAccessory, ss_ToolboxOpenRessources, ss_ToolboxOpenCount,
                 ss_ToolboxClick, ss_ToolboxCountParts, ss_ToolboxToolsMultiplier, ss_ToolboxSummery,
                 ss_Notification, ss_NotificationGood, ss_NotificationBad, ss_CountUpXP, ss_GainXP,
                 ss_LevelUpReady, ss_LevelUpStart, ss_LevelUpLoop)
};
