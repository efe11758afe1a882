#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Records.h"
#include "engine/scene/Loop.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "tools/racer/Habits.h"
#include "tools/racer/Trial.h"
#include <fstream>
#include <iostream>
#include <sstream>

// How one track is driven in one direction.
struct Run {
    std::string track;
    bool reversed = false;
    std::vector<int> laps{1}; // a ghost for each number
    std::string file;         // none: a generic ghost
    Trial::Stats car;
    std::vector<Vec2> lifts; // the finger is up from and to these shares of a lap

    FIELDS(track, reversed, laps, file, car, lifts)
};

// A little longer than a step, so that a sample is due after every second one.
static constexpr double FrameTime = 0.02001;

static void Record(const Run& run, int laps) {
    Trial trial(Trial::RaceOn(run.track, laps, run.reversed), run.car);
    if (!trial.Drive(Habits::Listed(run.lifts), FrameTime))
        throw Error(run.track + ": the finish did not come");
    while (DizivUzerReplay::IsRecording()) Loop::Frame(FrameTime);
    std::string name = DizivUzerReplay::SaveReplay(),
                file = run.file.empty() ? "genericGhosts/" + name : run.file;
    const Replay& ghost = *DizivUzerReplay::PlayerRecording();
    if (!Files::Write(file, ghost.ToBytes(), Folders::BuiltIn())) throw Error("cannot write " + file);
    std::cout << file << ": " << ghost.endTime << " s, " << ghost.SampleCount() << " samples\n";
}

int main(int count, char** arguments) try {
    std::stringstream text;
    if (count != 2 || !(text << std::ifstream(arguments[1]).rdbuf()))
        throw Error("a file of runs is missing");
    std::optional<Json> runs = Json::Parse(text.str());
    if (!runs) throw Error("the file of runs cannot be read");
    Clock::UseVirtualTime(1800000000000);
    for (const Json& item : runs->Items()) {
        auto run = Records::FromJson<Run>(item);
        for (int laps : run->laps) Record(*run, laps);
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
