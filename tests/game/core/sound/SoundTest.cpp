#include "engine/audio/AudioSource.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "tests/EngineTest.h"

class SoundTest : public EngineTest {
protected:
    ~SoundTest() override { MVLocalSettings::musicVolume = MVLocalSettings::soundEffectVolume = 1; }
};

TEST_F(SoundTest, MusicFadesFromOneTrackToTheOther) {
    Object& root = Place(R"(<template><object name="Sounds">
        <MVSoundManager><musicList type="LOBBY" audioSource="Lobby"/><musicList type="DIZIVUZER" audioSource="Race"/>
        </MVSoundManager>
        <object name="Lobby"><AudioSource clip="sounds/music#Lobby" volume="0" loop="true"/></object>
        <object name="Race"><AudioSource clip="sounds/music#Race" volume="0" loop="true"/></object>
        </object></template>)");
    auto& manager = *root.Get<MVSoundManager>();
    AudioSource &lobby = *root.Find("Lobby")->Get<AudioSource>(),
                &race = *root.Find("Race")->Get<AudioSource>();
    auto expect = [&](float lobbyVolume, float raceVolume) {
        EXPECT_EQ(lobby.volume, lobbyVolume);
        EXPECT_EQ(lobby.IsPlaying(), lobbyVolume > 0);
        EXPECT_EQ(race.volume, raceVolume);
        EXPECT_EQ(race.IsPlaying(), raceVolume > 0);
    };
    manager.PlayMusic(MUSICTYPE::LOBBY);
    Pass(1.1);
    expect(1, 0);
    manager.PlayMusic(MUSICTYPE::DIZIVUZER);
    Pass(0.9);
    // Back in the middle of the fade: the old one must not silence the track again.
    manager.PlayMusic(MUSICTYPE::LOBBY);
    Pass(1.1);
    expect(1, 0);
    MVLocalSettings::musicVolume = 0;
    manager.PlayMusic(MUSICTYPE::LOBBY);
    Pass(1.1);
    expect(0, 0);
    MVLocalSettings::musicVolume = 1;
    manager.PlayMusic(MUSICTYPE::LOBBY);
    Pass(1.1);
    expect(1, 0);
    manager.PlayMusic(MUSICTYPE::NONE);
    Pass(1.1);
    expect(0, 0);
}

TEST_F(SoundTest, MusicOfSeveralPartsBeginsWithTheOneThatWasNotReached) {
    Object& root = Place(R"(<template><object name="Sounds">
        <MVSoundManager><musicList type="LOBBY" audioSource="Lobby"/></MVSoundManager>
        <object name="Lobby"><AudioSource clip="sounds/music#Lobby" volume="0" loop="true"/><MusicParts count="6"/>
        </object>
        </object></template>)");
    auto& manager = *root.Get<MVSoundManager>();
    AudioSource& source = *root.Find("Lobby")->Get<AudioSource>();
    double part = source.Length() / 6;
    for (int begun : {0, 2, 4, 0}) {
        manager.PlayMusic(MUSICTYPE::LOBBY);
        Frames(1);
        EXPECT_NEAR(source.Position(), begun * part, 0.1);
        Pass(part * 1.1);
        manager.PlayMusic(MUSICTYPE::NONE);
        Pass(1.1);
        EXPECT_FALSE(source.IsPlaying());
    }
}

TEST_F(SoundTest, ASoundFollowsThePlayersSettingAndIsNotBegunTwice) {
    Object& object = Place(R"(<template><object name="Sound"><AudioSource volume="0.5"/>
        <SoundSource audioClips="sounds/shared#Reward sounds/shared#Pop" randomBend="0.1"/></object></template>)");
    SoundSource& sound = *object.Get<SoundSource>();
    AudioSource& source = sound.GetAudioSource();
    sound.PlaySound();
    EXPECT_EQ(source.volume, 0.5f);
    EXPECT_NEAR(source.pitch, 1, 0.1);
    EXPECT_NE(source.pitch, 1);
    Frames(5);
    double position = source.Position();
    MVLocalSettings::soundEffectVolume = 0;
    sound.PlaySound();
    EXPECT_EQ(source.volume, 0);
    EXPECT_EQ(source.Position(), position);
    MVLocalSettings::soundEffectVolume = 1;
    sound.SetVolume(0.8f);
    EXPECT_EQ(source.volume, 0.8f);
    sound.StopSound();
    EXPECT_FALSE(sound.IsPlaying());
}
