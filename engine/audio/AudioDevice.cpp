#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioBuffer.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Folders.h"
#include "engine/render/screen/Window.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <algorithm>
#include <cstdlib>
#include <dlfcn.h>

static constexpr float FadeTime = 0.3f;

namespace {

ALCcontext* context = nullptr;
std::optional<Task<ALCcontext*>> opening; // other programs that serve sound may take their time to answer
ALuint filter = 0;                        // none where filters are missing
LPALFILTERF setFilter = nullptr;

// Voices whose last samples are on their way to silence.
struct Ending {
    ALuint source;
    std::shared_ptr<AudioBuffer> buffer;
    double until;
};
std::vector<Ending> ending;

std::optional<AudioDevice::Recorder> recorder;
double recordedUntil = 0;

template <class F> F Extension(const char* name) { return reinterpret_cast<F>(alGetProcAddress(name)); }

// The device's space is right-handed.
Vec3 Flipped(const Vec3& v) { return {v.x, v.y, -v.z}; }

}

static void Ignore(const char*, int, const char*, int, const char*, ...) {}

// Where there is no device, the libraries would say so in many lines before the game does in one.
static void HushLibraries() {
    setenv("ALSOFT_LOGLEVEL", "0", false);
    using SetHandler = void (*)(decltype(&Ignore));
    auto set = reinterpret_cast<SetHandler>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
    if (set) set(Ignore);
}

// Or headphones that are plugged in later stay silent, and so does the game when they are pulled out.
static void LetOutputChange() { setenv("ALSOFT_CONF", (Folders::BuiltIn() / "openal.conf").c_str(), false); }

static std::optional<ALCcontext*> Open() {
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device) return std::nullopt;
    ALCcontext* made = alcCreateContext(device, nullptr);
    if (made) return made;
    alcCloseDevice(device);
    return std::nullopt;
}

static void UseContext(ALCcontext* made) {
    context = made;
    alcMakeContextCurrent(context);
    if (!alcIsExtensionPresent(alcGetContextsDevice(context), "ALC_EXT_EFX")) return;
    setFilter = Extension<LPALFILTERF>("alFilterf");
    Extension<LPALGENFILTERS>("alGenFilters")(1, &filter);
    Extension<LPALFILTERI>("alFilteri")(filter, AL_FILTER_TYPE, AL_FILTER_BANDPASS);
}

bool AudioDevice::IsOpen() {
    if (context || Clock::IsVirtual()) return context;
    if (!opening) {
        HushLibraries();
        LetOutputChange();
        opening = Background::Run(Open);
        opening->Then([](const Task<ALCcontext*>& task) {
            if (!task.HasValue()) Log::Warning("there is no sound device; the game goes on in silence");
        });
    }
    if (!opening->HasValue()) return false;
    UseContext(opening->Value());
    return true;
}

static void OpenForRecording() {
    auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(
        alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_FREQUENCY,
                             AudioDevice::Recorder::Rate,
                             0};
    ALCcontext* made = open && !context ? alcCreateContext(open(nullptr), format) : nullptr;
    if (!made) throw Error("the sound cannot be recorded");
    UseContext(made);
}

void AudioDevice::Record(Recorder newRecorder) {
    if (!recorder) OpenForRecording();
    recorder = std::move(newRecorder);
    recordedUntil = Clock::RealSeconds();
}

static void RecordFrame() {
    static auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    int count = int(std::lround((Clock::RealSeconds() - recordedUntil) * AudioDevice::Recorder::Rate));
    if (count <= 0) return;
    recordedUntil += double(count) / AudioDevice::Recorder::Rate;
    std::vector<float> samples(size_t(count) * 2);
    render(alcGetContextsDevice(context), samples.data(), count);
    recorder->onSamples(samples);
}

// Who turns to another window takes no sound along.
static void FadeWithWindow() {
    static float volume = 1;
    float step = Clock::UnscaledFrameTime() / FadeTime;
    volume = Clamp01(volume + (Window::IsAttended() ? step : -step));
    alListenerf(AL_GAIN, volume);
}

std::unique_ptr<AudioVoice> AudioDevice::Start(const AudioClip& clip, double position,
                                               const AudioVoice::State& state) {
    auto buffer = IsOpen() ? clip.Buffer() : nullptr;
    if (!buffer) return nullptr;
    if (recorder) recorder->onStart(clip);
    return std::unique_ptr<AudioVoice>(new AudioVoice(std::move(buffer), position, state));
}

void AudioDevice::SetListener(const Vec3& position, const Quat& rotation) {
    if (!context) return;
    Vec3 place = Flipped(position), facing[] = {Flipped(rotation * Forward), Flipped(rotation * Up)};
    alListenerfv(AL_POSITION, &place.x);
    alListenerfv(AL_ORIENTATION, &facing[0].x);
}

void AudioDevice::Run() {
    if (context) FadeWithWindow();
    if (recorder) RecordFrame();
    std::erase_if(ending, [](const Ending& voice) {
        if (voice.until > Clock::RealSeconds()) return false;
        alDeleteSources(1, &voice.source);
        return true;
    });
}

void AudioDevice::Close() {
    for (const Ending& voice : ending) alDeleteSources(1, &voice.source);
    ending.clear();
    recorder.reset();
    if (!context) return;
    ALCdevice* device = alcGetContextsDevice(context);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(context, nullptr));
    alcCloseDevice(device);
    opening = Task<ALCcontext*>(); // never again
}

AudioVoice::AudioVoice(std::shared_ptr<AudioBuffer> sound, double position, const State& state)
    : buffer(std::move(sound)) {
    alGenSources(1, &source);
    alSourcei(source, AL_BUFFER, ALint(buffer->Id()));
    Set(state);
    // Nobody hears so short a delay: the sound then plays from its beginning.
    constexpr double latest = 0.1;
    if (position > latest) {
        // Silent until the next frame, so that it does not begin with a crack.
        alSourcef(source, AL_SEC_OFFSET, float(position));
        alSourcef(source, AL_GAIN, 0);
    }
    alSourcePlay(source);
}

AudioVoice::~AudioVoice() {
    alSourcef(source, AL_GAIN, 0);
    ending.push_back({source, std::move(buffer), Clock::RealSeconds() + 0.1});
}

void AudioVoice::Set(const State& state) {
    alSourcef(source, AL_GAIN, std::max(state.volume, 0.0f));
    alSourcef(source, AL_PITCH, std::max(state.pitch, 0.01f));
    alSourcei(source, AL_LOOPING, state.loops);
    alSourcei(source, AL_SOURCE_RELATIVE, !state.isPlaced);
    Vec3 place = state.isPlaced ? Flipped(state.place) : Vec3(0);
    alSourcefv(source, AL_POSITION, &place.x);
    alSourcef(source, AL_REFERENCE_DISTANCE, state.reach);
    if (!filter) return;
    setFilter(filter, AL_BANDPASS_GAINLF, state.lowTones);
    setFilter(filter, AL_BANDPASS_GAINHF, state.highTones);
    alSourcei(source, AL_DIRECT_FILTER, ALint(filter));
}
