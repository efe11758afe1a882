#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/SceneFile.h"
#include "tests/EngineTest.h"
#include <SDL.h>

class AudioTest : public EngineTest {
protected:
    // As many seconds long as it has beats.
    static AssetPtr<AudioClip> Clip(int beats) {
        auto assets = SceneFile::ReadAssets("<AudioClip length=\"" + std::to_string(beats) + "\"/>", "test");
        return AssetPtr<AudioClip>(assets.at(0).second);
    }
    AudioSource& Source(int seconds) {
        AudioSource& source = Object::Create("source").Add<AudioSource>();
        source.clip = Clip(seconds);
        return source;
    }
};

TEST_F(AudioTest, SoundsFollowTheRealClock) {
    AudioSource& source = Source(4);
    Clock::SetTimeScale(0);
    source.Play();
    Pass(3);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Position(), 3, 0.02);
    Pass(1.1);
    EXPECT_FALSE(source.IsPlaying());
    source.pitch = 2;
    source.Play();
    Pass(1.5);
    EXPECT_NEAR(source.Position(), 3, 0.02);
    Pass(0.6);
    EXPECT_FALSE(source.IsPlaying());
    source.loop = true;
    source.Play();
    Pass(5);
    EXPECT_NEAR(source.Position(), 2, 0.05);
}

TEST_F(AudioTest, WaitingCountsAsPlaying) {
    AudioSource& source = Source(1);
    source.PlayAfter(2);
    Pass(1.9);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.Position(), 0);
    Pass(0.6);
    EXPECT_NEAR(source.Position(), 0.5, 0.03);
    source.Pause();
    Pass(5);
    EXPECT_FALSE(source.IsPlaying());
    source.Resume();
    Pass(0.25);
    EXPECT_NEAR(source.Position(), 0.75, 0.03);
    Pass(0.3);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, SwitchedOffSourcesAreSilent) {
    AudioSource& source = Source(9);
    source.Play();
    source.SetEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.SetEnabled(true);
    source.Play();
    source.object->SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    source.object->SetActive(true);
    source.Play();
    Frames(1);
    source.object->Destroy();
    Frames(2);
}

TEST_F(AudioTest, SoundsEndWithTheirObjectAndRestWhileTheWindowIsLeft) {
    float loudest = 0;
    auto listen = [&](std::span<const float> samples) {
        for (float sample : samples) loudest = std::max(loudest, std::abs(sample));
    };
    AudioDevice::Record({listen, [](const AudioClip&) {}});
    AudioSource& source = Object::Create("hum").Add<AudioSource>();
    source.clip = AssetPtr<AudioClip>(
        SceneFile::ReadAssets(
            "<AudioClip length='4' loops='true'><play instrument='pad' notes='A3:4'/></AudioClip>", "test")
            .at(0)
            .second);
    source.loop = true;
    source.Play();
    auto heardAfter = [&](SDL_WindowEventID change) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(change)}};
        SDL_PushEvent(&event);
        Pass(0.5);
        loudest = 0;
        Pass(1);
        return loudest > 0.01f;
    };
    EXPECT_TRUE(heardAfter(SDL_WINDOWEVENT_NONE));
    EXPECT_FALSE(heardAfter(SDL_WINDOWEVENT_FOCUS_LOST));
    EXPECT_TRUE(heardAfter(SDL_WINDOWEVENT_FOCUS_GAINED));
    EXPECT_FALSE(heardAfter(SDL_WINDOWEVENT_MINIMIZED));
    EXPECT_TRUE(heardAfter(SDL_WINDOWEVENT_RESTORED));
    source.object->Destroy();
    EXPECT_FALSE(heardAfter(SDL_WINDOWEVENT_NONE));
}

TEST_F(AudioTest, TheLatestListenerCounts) {
    Object &first = Object::Create("first"), &second = Object::Create("second");
    auto *a = &first.Add<AudioListener>(), *b = &second.Add<AudioListener>();
    EXPECT_EQ(AudioListener::Present(), b);
    b->SetEnabled(false);
    EXPECT_EQ(AudioListener::Present(), a);
    b->SetEnabled(true);
    second.Destroy();
    Frames(1);
    EXPECT_EQ(AudioListener::Present(), a);
}

TEST_F(AudioTest, TheMixerSoftensItsGroupOnly) {
    AudioMixer& mixer = Object::Create("mixer").Add<AudioMixer>();
    mixer.SetFloat("EngineLPFFrequency", 5000);
    mixer.SetFloat("EngineHPFFrequency", 250);
    EXPECT_NEAR(AudioMixer::Of("Engine").high, 0.7071f, 1e-3f);
    EXPECT_NEAR(AudioMixer::Of("Engine").low, 0.7071f, 1e-3f);
    EXPECT_EQ(AudioMixer::Of("").high, 1);
    mixer.object->Destroy();
    Frames(1);
    EXPECT_EQ(AudioMixer::Of("Engine").high, 1);
}

TEST_F(AudioTest, EnginesFadeFromLoopToLoop) {
    auto engine = Assets::Load<Template>("engines/v8");
    Object& car = engine->Instantiate();
    Assets::Load<Template>("engines/gearbox")->Instantiate(&car);
    EngineSound& sound = *car.Get<EngineSound>();
    // Louder than a whisper, at which pitch, for each loop in turn.
    auto heard = [&](float rpm) {
        sound.currentRpm = rpm;
        Pass(1);
        std::vector<int> pitches;
        for (AudioSource* source : car.GetAllInChildren<AudioSource>())
            if (source->group == "Engine" && source->loop)
                pitches.push_back(source->volume > 0.05f ? int(source->pitch * 100 + 0.5f) : 0);
        return pitches;
    };
    EXPECT_EQ(heard(750), (std::vector<int>{100, 0, 0}));
    EXPECT_EQ(heard(1575), (std::vector<int>{210, 66, 0}));
    EXPECT_EQ(heard(9999), (std::vector<int>{0, 0, 115}));
    EXPECT_EQ(heard(0), (std::vector<int>{0, 0, 0}));

    AudioSource& gearBox = *car.Find("gearbox")->Get<AudioSource>();
    EXPECT_FALSE(gearBox.IsPlaying());
    sound.isShifting = true;
    Frames(1);
    EXPECT_TRUE(gearBox.IsPlaying());
    Pass(2);
    EXPECT_FALSE(gearBox.IsPlaying());
}
