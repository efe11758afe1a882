#pragma once
#include <cstdint>
#include <memory>
#include <vector>

class Instrument;

// Sound as it is stored and sent to the device.
struct Samples {
    static constexpr int Rate = 32000; // a second

    int channels = 1;
    std::vector<int16_t> data;
};

// Notes and how they are mixed, ready to be played on any thread.
struct Score {
    struct Note {
        std::shared_ptr<const Instrument> instrument;
        double at = 0, held = 0; // seconds
        float pitch = 440;       // hertz
        float volume = 1, pan = 0, reverb = 1;
    };

    std::vector<Note> notes;
    double length = 0;  // seconds
    bool loops = false; // what rings on past the end is heard at the start
    bool isStereo = false;
    float reverb = 0, room = 1; // share, seconds
    float loudness = 0;         // against other sounds, in decibels

    // All sounds come out equally loud, but for that difference; without clicks at their ends.
    Samples Play() const;
};
