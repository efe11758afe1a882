/*
 * Renders a score into samples in one go. Notes add their voices to the tracks and, by their
 * reverb share, to a mono echo track; the echo then runs through a Room back into the tracks, and
 * Master filters them and finds the gain. The order matters, as reverb needs all notes and the
 * gain needs the finished mix. In a score that loops, ringing notes wrap to the start, and filters
 * and echoes first run over the end of the track.
 */
#include "engine/audio/Score.h"
#include "engine/audio/Instrument.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

constexpr int Block = 32; // samples between two looks at envelopes and curves
constexpr float Rate = Samples::Rate;

// Of a positive value. Rounding to whole numbers is far quicker than calling for the floor.
float Fraction(float value) { return value - float(int(value)); }

// Of a number of turns; quick, and true to a thousandth.
float Sine(float turns) {
    float x = 2 * (turns - float(int(turns + std::copysign(0.5f, turns))));
    float y = 4 * x * (1 - std::abs(x));
    // Bends the parabola towards the true sine: at a twelfth of a turn 0.556 becomes 0.5, while
    // the peak stays at 1.
    return y + 0.225f * (y * std::abs(y) - y);
}

class Noise {
public:
    // The last bit is set because a state of 0 would give zeros for ever.
    explicit Noise(uint32_t seed) : state(seed * 2654435761u | 1) {}
    float Next() {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(int32_t(state)) * 0x1p-31f;
    }

private:
    uint32_t state;
};

// Parts low, middle and high tones.
class Splitter {
public:
    void Set(float hertz, float resonance) {
        // The tangent makes the cutoff land on the wanted hertz. It grows without bound towards
        // half the rate, hence the limit at 0.45.
        float g = std::tan(Pi * std::clamp(hertz, 10.0f, Rate * 0.45f) / Rate);
        damping = 2 - 1.96f * Clamp01(resonance);
        a = 1 / (1 + g * (g + damping));
        b = g * a;
        c = g * b;
    }
    void Take(float input) {
        float rest = input - second;
        band = a * first + b * rest;
        low = second + b * first + c * rest;
        first = 2 * band - first;
        second = 2 * low - second;
        // Worked out from the unscaled band; with the band scaled after it, the three parts add up
        // to the input.
        high = input - damping * band - low;
        band *= damping;
    }
    float low = 0, band = 0, high = 0;

private:
    float damping = 2, a = 0, b = 0, c = 0, first = 0, second = 0;
};

// Steps in a wave would ring out of tune; this rounds them off.
float Rounding(float phase, float step) {
    // A saw falls from 1 to -1 as its phase wraps. This gives 1 just before and -1 just after, so
    // the saw less this value meets at 0 from both sides; one step away nothing is changed. The
    // step has to stay below 0.5, or the two ranges overlap.
    if (phase < step) return phase / step * (2 - phase / step) - 1;
    if (phase > 1 - step) return ((phase - 1) / step + 1) * ((phase - 1) / step + 1);
    return 0;
}

// One note at one pitch, made block by block. It refers to the instrument without owning it, so
// the note must outlive the voice.
class Voice {
public:
    Voice(const Score::Note& note, float detune, uint32_t seed)
        : instrument(*note.instrument), pitch(note.pitch * std::exp2(detune / 12)), held(float(note.held)),
          noise(seed), phase(detune < 0 ? 0.4f : 0) {}

    void Play(std::array<float, Block>& block) {
        // Envelope gives the volume at the end of the block. The samples run in a straight line
        // from the last volume to it, or each block would start with a jump.
        float from = volume;
        time += Block / Rate;
        volume = Envelope();
        float wobble = instrument.vibrato * Sine(time * instrument.vibratoRate) * Clamp01(time * 3);
        float hertz = pitch * std::exp2((instrument.bend.At(time) + wobble) / 12);
        float step = std::min(hertz / Rate, 0.45f), ringStep = step * instrument.ring.x;
        float fade = instrument.ring.z > 0 ? std::exp(-time * 4 / instrument.ring.z) : 1;
        float ringDepth = instrument.ring.y * fade / (2 * Pi);
        if (instrument.filter != Filter::None)
            splitter.Set(hertz * instrument.cutoff.At(time), instrument.resonance);
        for (int i = 0; i < Block; ++i) {
            float value = Wave(step, ringDepth);
            phase = Fraction(phase + step);
            ringPhase = Fraction(ringPhase + ringStep);
            if (instrument.filter != Filter::None) {
                splitter.Take(value);
                value = instrument.filter == Filter::Low    ? splitter.low
                        : instrument.filter == Filter::Band ? splitter.band
                                                            : splitter.high;
            }
            // Lifts quiet parts and leaves 1 at 1: with a drive of 3, 0.25 becomes 0.57.
            if (instrument.drive > 0)
                value *= (1 + instrument.drive) / (1 + instrument.drive * std::abs(value));
            block[size_t(i)] = value * (from + (volume - from) * float(i) / Block);
        }
    }

private:
    float Wave(float step, float ringDepth) {
        switch (instrument.wave) {
        case Wave::Sine:
            return Sine(phase + ringDepth * Sine(ringPhase));
        case Wave::Triangle:
            return 4 * std::abs(phase - 0.5f) - 1;
        case Wave::Saw:
            return 2 * phase - 1 - Rounding(phase, step);
        case Wave::Pulse:
            return (phase < 0.5f ? 1 : -1) + Rounding(phase, step) - Rounding(Fraction(phase + 0.5f), step);
        default:
            return noise.Next();
        }
    }
    float Envelope() const {
        float rise = instrument.attack > 0 ? std::min(time / instrument.attack, 1.0f) : 1;
        float fallen = std::clamp((time - instrument.attack) / instrument.decay, 0.0f, 1.0f);
        // The factor 1 - fallen brings the decay exactly to the sustain level, where the
        // exponential alone would stop 1.8 percent of the way above it. A struck note is therefore
        // silent after attack + decay, which is what Duration counts on.
        float level = instrument.sustain + (1 - instrument.sustain) * std::exp(-4 * fallen) * (1 - fallen);
        if (instrument.sustain > 0 && time > held) {
            float left = std::max(1 - (time - held) / instrument.release, 0.0f);
            level *= left * left;
        }
        return rise * level;
    }

    const Instrument& instrument;
    float pitch, held, time = 0, volume = 0;
    Noise noise;
    Splitter splitter;
    float phase, ringPhase = 0;
};

// Echoes that feed each other, as in a room.
class Room {
public:
    explicit Room(float seconds) {
        // Primes, so that the echoes of different lines seldom fall together.
        constexpr int lengths[] = {769, 967, 1109, 1361, 1481, 1693, 1861, 2063};
        for (size_t i = 0; i < Count; ++i) {
            lines[i].resize(size_t(lengths[i]));
            // Falls by 60 decibels in the given seconds: for 1 s, the line of 769 samples, 0.024 s
            // long, keeps 0.85 at each pass.
            gains[i] = std::pow(10.0f, -3 * float(lengths[i]) / Rate / std::max(seconds, 0.05f));
        }
    }
    void Take(float input) {
        std::array<float, Count> heard;
        float sum = 0;
        for (size_t i = 0; i < Count; ++i) {
            dull[i] += 0.6f * (lines[i][places[i]] - dull[i]);
            heard[i] = dull[i] * gains[i];
            sum += heard[i];
        }
        left = heard[0] + heard[2] + heard[4] + heard[6];
        right = heard[1] + heard[3] + heard[5] + heard[7];
        for (size_t i = 0; i < Count; ++i) {
            // Each line gets its own echo less a quarter of the sum of all. This mixing leaves the
            // power as it is, so only the gains and the dulling let the room fade.
            lines[i][places[i]] = input + heard[i] - sum * 2 / Count;
            if (++places[i] == lines[i].size()) places[i] = 0;
        }
    }
    float left = 0, right = 0;

private:
    static constexpr size_t Count = 8;
    std::array<std::vector<float>, Count> lines;
    std::array<size_t, Count> places{};
    std::array<float, Count> gains{}, dull{};
};

using Track = std::vector<float>;

// Where a sound loops, what has gone before is its own end.
template <class Step> void ForAll(size_t size, bool loops, float seconds, Step&& step) {
    // The run-up only fills the memory of filters and echoes: with 0.5 s for a track of 2 s,
    // samples 48000 to 63999 pass unheard before sample 0. A track shorter than the run-up passes
    // once in full.
    if (loops)
        for (size_t i = size - std::min(size, size_t(seconds * Rate)); i < size; ++i) step(i, false);
    for (size_t i = 0; i < size; ++i) step(i, true);
}

void Add(const Score& score, const Score::Note& note, float detune, float pan, uint32_t seed,
         std::vector<Track>& tracks, Track& echo) {
    Voice voice(note, detune, seed);
    // No two strokes are quite alike.
    float volume = note.volume * (1 + 0.06f * Noise(seed + 1).Next());
    // Cosine and sine keep the power even across the pan. The factor 1.414 makes the middle 1 on
    // both sides; far left is 1.414 and 0.
    float toLeft = score.isStereo ? volume * std::cos((pan + 1) * Pi / 4) * 1.414f : volume;
    float toRight = score.isStereo ? volume * std::sin((pan + 1) * Pi / 4) * 1.414f : 0;
    float toEcho = volume * note.reverb;
    Track &left = tracks.front(), &right = tracks.back();
    size_t place = size_t(note.at * Rate);
    auto rest = int64_t(note.instrument->Duration(note.held) * Rate);
    std::array<float, Block> block;
    for (; rest > 0; rest -= Block) {
        voice.Play(block);
        for (float value : block) {
            if (place >= echo.size()) {
                if (!score.loops) return;
                // Also covers a note that begins past the end. The size is never 0, as Play makes
                // tracks of at least one sample.
                place %= echo.size();
            }
            left[place] += value * toLeft;
            if (score.isStereo) right[place] += value * toRight;
            echo[place] += value * toEcho;
            ++place;
        }
    }
}

void AddNotes(const Score& score, std::vector<Track>& tracks, Track& echo) {
    uint32_t seed = 1;
    for (const Score::Note& note : score.notes) {
        float detune = note.instrument->detune / 2;
        seed += 7;
        if (detune == 0) {
            Add(score, note, 0, note.pan, seed, tracks, echo);
        } else {
            Add(score, note, -detune, std::max(note.pan - 0.6f, -1.0f), seed, tracks, echo);
            Add(score, note, detune, std::min(note.pan + 0.6f, 1.0f), seed + 3, tracks, echo);
        }
    }
}

void AddReverb(const Score& score, const Track& echo, std::vector<Track>& tracks) {
    Track &left = tracks.front(), &right = tracks.back();
    Room hall(score.room);
    ForAll(echo.size(), score.loops, score.room * 1.5f, [&](size_t i, bool isHeard) {
        hall.Take(echo[i]);
        if (!isHeard) return;
        left[i] += hall.left * score.reverb;
        if (score.isStereo) right[i] += hall.right * score.reverb;
    });
}

// Mean power of the loudest 0.4 s, weighed as ears do.
float Loudness(const Track& track, bool loops) {
    Splitter rumble, presence;
    rumble.Set(38, 0);
    presence.Set(1500, 0.3f);
    std::vector<float> window(size_t(0.4f * Rate));
    size_t place = 0;
    double sum = 0, most = 0;
    ForAll(track.size(), loops, 0.5f, [&](size_t i, bool) {
        presence.Take(track[i]);
        rumble.Take(track[i] + 0.585f * presence.high);
        float power = rumble.high * rumble.high;
        sum += power - std::exchange(window[place], power);
        most = std::max(most, sum);
        if (++place == window.size()) place = 0;
    });
    return float(most / double(window.size()));
}

// Takes out what is too low to be heard. The gain brings all scores to the same loudness.
float Master(const Score& score, std::vector<Track>& tracks) {
    float loudest = 0, peak = 0;
    for (Track& track : tracks) {
        Splitter rumble;
        rumble.Set(20, 0);
        ForAll(track.size(), score.loops, 1, [&](size_t i, bool isHeard) {
            rumble.Take(track[i]);
            if (isHeard) track[i] = rumble.high;
        });
        loudest += Loudness(track, score.loops);
        for (float value : track) peak = std::max(peak, std::abs(value));
    }
    float wanted = std::pow(10.0f, (score.loudness - 20) / 20);
    // At loudness 0, a power of 0.04 gives 0.1 / 0.2 = 0.5. The peak has the last word: where it
    // is 3, the gain stays at 0.3, quieter than wanted but not clipped. The small bounds keep
    // silence from dividing by 0.
    return std::min(wanted / std::sqrt(std::max(loudest, 1e-9f)), 0.9f / std::max(peak, 1e-6f));
}

}

Samples Score::Play() const {
    size_t size = std::max<size_t>(size_t(length * Rate), 1);
    std::vector<Track> tracks(isStereo ? 2 : 1, Track(size));
    Track echo(size);
    AddNotes(*this, tracks, echo);
    if (reverb > 0) AddReverb(*this, echo, tracks);
    echo = {};
    float gain = Master(*this, tracks);

    Samples result{int(tracks.size()), {}};
    result.data.reserve(size * tracks.size());
    for (size_t i = 0; i < size; ++i) {
        // Falls to 0 over the last 320 samples. A loop needs its end as it is, to join its start.
        float fade = loops ? 1 : std::min(1.0f, float(size - 1 - i) / (0.01f * Rate));
        for (const Track& track : tracks) result.data.push_back(int16_t(track[i] * gain * fade * 32767));
    }
    return result;
}
