#pragma once
#include "engine/audio/Score.h"
#include "engine/core/threads/Task.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Asset.h"

class AudioBuffer;

// A sound or a piece of music, written as notes:
//
//     <AudioClip id="Reward" reverb="0.3" tempo="120">
//       <play instrument="bell" notes="C5:0.5 E5 G5 C6!:2"/>
//       <play instrument="bass" notes="C3:2 - C3+G3" at="1" volume="-6"/>
//     </AudioClip>
//
// A note is a letter with # or b and an octave (A4 is 440 Hz), or a number of hertz; several at once are
// joined by "+", and "-" is a rest. "!" makes it louder, "?" softer. ":" sets the beats from here on. "|" may
// part bars. Instruments lie in sounds/instruments.
class AudioClip : public Asset {
public:
    struct Line {
        std::string instrument, notes;
        float at = 0; // beats
        int repeat = 1;
        float volume = 0; // decibels
        float pan = 0;    // -1 is left
        float reverb = 1; // share of the clip's
        float transpose = 0;

        FIELDS(instrument, notes, at, repeat, volume, pan, reverb, transpose)
    };

    // Seconds.
    double Length() const { return GetScore().length; }
    const Score& GetScore() const;
    // Begins to make the sound. Long music takes a second or two.
    void Prepare() const;
    // For the device, which must be open; none for the moment in which the sound is being made.
    std::shared_ptr<AudioBuffer> Buffer() const;

private:
    float tempo = 60;    // beats a minute
    float length = 0;    // beats; up to the last trace unless it is given
    bool loops = false;  // made to be played again and again
    bool stereo = false; // heard everywhere alike: music and the like
    float reverb = 0, room = 0.8f;
    float loudness = 0; // decibels above other sounds
    std::vector<Line> play;

    mutable std::unique_ptr<Score> score;
    mutable std::optional<Task<Samples>> making;
    mutable std::shared_ptr<AudioBuffer> buffer;

    SCENE_FIELDS(tempo, length, loops, stereo, reverb, room, loudness, play)
};
