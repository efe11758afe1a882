#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Asset.h"

enum class Wave { Sine, Triangle, Saw, Pulse, Noise };
ENUM_NAMES(Wave, Sine, Triangle, Saw, Pulse, Noise)
enum class Filter { None, Low, Band, High };
ENUM_NAMES(Filter, None, Low, Band, High)

// What a note sounds like. Times are seconds.
class Instrument : public Asset {
public:
    Wave wave = Wave::Sine;
    // A second sine that bends the first: multiple of the pitch, depth, time in which it fades (0: never).
    Vec3 ring{0, 0, 0};
    // Without sustain a note is struck: it rings out, however long it is held.
    float attack = 0.003f, decay = 0.3f, sustain = 0, release = 0.05f;
    Curve bend; // semitones over time
    float vibrato = 0, vibratoRate = 5.5f;
    float detune = 0; // semitones between two voices, left and right
    Filter filter = Filter::None;
    Curve cutoff = Curve::Linear(0, 1, 1, 1); // multiple of the pitch over time
    float resonance = 0;                      // up to 1
    float drive = 0;                          // roughness

    // From the start of a note to its last trace.
    double Duration(double held) const { return sustain > 0 ? held + release : attack + decay; }

private:
    SCENE_FIELDS(wave, ring, attack, decay, sustain, release, bend, vibrato, vibratoRate, detune, filter,
                 cutoff, resonance, drive)
};
