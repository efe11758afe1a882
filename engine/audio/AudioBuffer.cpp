#include "engine/audio/AudioBuffer.h"
#include "engine/audio/Score.h"
#include <AL/al.h>

AudioBuffer::AudioBuffer(const Samples& samples) {
    alGenBuffers(1, &id);
    alBufferData(id, samples.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data.data(),
                 ALsizei(samples.data.size() * sizeof(int16_t)), Samples::Rate);
}

AudioBuffer::~AudioBuffer() { alDeleteBuffers(1, &id); }
