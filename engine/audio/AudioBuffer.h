#pragma once

struct Samples;

// A sound in the device's memory. Made only while a device is open.
class AudioBuffer {
public:
    explicit AudioBuffer(const Samples& samples);
    ~AudioBuffer();
    AudioBuffer(const AudioBuffer&) = delete;
    AudioBuffer& operator=(const AudioBuffer&) = delete;

    unsigned Id() const { return id; }

private:
    unsigned id = 0;
};
