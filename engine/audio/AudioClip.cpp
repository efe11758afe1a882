#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioBuffer.h"
#include "engine/audio/Instrument.h"
#include "engine/core/threads/Background.h"
#include "engine/scene/assets/Assets.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <sstream>

REGISTER_ASSET(AudioClip);
REGISTER_ASSET(Instrument);

static float ReadNumber(std::string_view text) {
    float number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ptr != text.data() + text.size() ||
        text.empty())
        throw Error("\"" + std::string(text) + "\" is no number");
    return number;
}

// In hertz.
static float ReadPitch(std::string_view text) {
    if (text.empty()) throw Error("a note is empty");
    size_t letter = std::string_view("C.D.EF.G.A.B").find(text[0]);
    if (letter == std::string_view::npos || text[0] == '.') return ReadNumber(text);
    text.remove_prefix(1);
    float steps = float(letter) - 9;
    for (; text.starts_with('#') || text.starts_with('b'); text.remove_prefix(1))
        steps += text[0] == '#' ? 1 : -1;
    return 440 * std::exp2(steps / 12 + ReadNumber(text) - 4);
}

static float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }

const Score& AudioClip::GetScore() const {
    if (score) return *score;
    auto made = std::make_unique<Score>();
    double beat = 60 / tempo, end = 0;
    for (const Line& line : play) {
        auto instrument = Assets::Load<Instrument>("sounds/instruments#" + line.instrument);
        double at = line.at, held = 1;
        for (int pass = 0; pass < line.repeat; ++pass) {
            std::istringstream words(line.notes);
            for (std::string word; words >> word;) {
                if (word == "|") continue;
                if (size_t colon = word.find(':'); colon != std::string::npos) {
                    held = ReadNumber(std::string_view(word).substr(colon + 1));
                    word.resize(colon);
                }
                float volume = FromDecibels(line.volume);
                for (; word.ends_with('!') || word.ends_with('?'); word.pop_back())
                    volume *= FromDecibels(word.back() == '!' ? 4 : -4);
                std::istringstream pitches(word);
                for (std::string pitch; word != "-" && std::getline(pitches, pitch, '+');) {
                    made->notes.push_back({std::static_pointer_cast<const Instrument>(instrument.Shared()),
                                           at * beat, held * beat,
                                           ReadPitch(pitch) * std::exp2(line.transpose / 12), volume,
                                           line.pan, line.reverb});
                    end = std::max(end, at * beat + instrument->Duration(held * beat));
                }
                at += held;
            }
        }
    }
    made->length = length > 0 ? length * beat : end + (reverb > 0 ? room : 0);
    made->loops = loops;
    made->isStereo = stereo;
    made->reverb = reverb;
    made->room = room;
    made->loudness = loudness;
    score = std::move(made);
    return *score;
}

void AudioClip::Prepare() const {
    if (!buffer && !making)
        making = Background::Run([score = GetScore()] { return std::optional(score.Play()); });
}

std::shared_ptr<AudioBuffer> AudioClip::Buffer() const {
    if (!buffer) {
        Prepare();
        if (!making->HasValue()) return nullptr;
        buffer = std::make_shared<AudioBuffer>(making->Value());
        making.reset();
    }
    return buffer;
}
