#include "engine/core/math/Random.h"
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

// The car that a track's ghosts are driven with: one for each of the backend's races there, or a single one.
struct Run {
    std::string track;
    Trial::Stats car;
    std::string file; // of the single one
    float time = 0;   // that it shall take

    FIELDS(track, car, file, time)
};

struct Plan {
    std::string track, special;
    int laps = 1;
    bool reversed = false;

    FIELDS(track, special, laps, reversed)
};

// A little longer than a step, so that a sample is due after every second one.
static constexpr double FrameTime = 0.02001;

// Who races against a trailer or a caravan shall see it lose things.
static Thumb::Habit HabitIn(const Plan& plan) {
    bool isTowing = plan.special == "trailer" || plan.special == "caravan";
    return isTowing ? Habits::Stubborn() : Habits::Skilled();
}

static Ptr<MVRace> RaceOf(const Plan& plan) {
    return Trial::RaceOn(plan.track, plan.laps, plan.reversed, plan.special);
}

static bool IsThere(const std::string& file) { return Files::Exists(file, Folders::BuiltIn()); }

static Ptr<Replay> Record(const Plan& plan, const Trial::Stats& car) {
    Random::Seed(1);
    Trial trial(RaceOf(plan), car);
    if (!trial.Drive(HabitIn(plan), FrameTime)) throw Error(plan.track + ": the finish did not come");
    while (DizivUzerReplay::IsRecording()) Loop::Frame(FrameTime);
    DizivUzerReplay::SaveReplay();
    return DizivUzerReplay::PlayerRecording();
}

static void Write(const std::string& file, const Replay& ghost) {
    if (!Files::Write(file, ghost.ToBytes(), Folders::BuiltIn())) throw Error("cannot write " + file);
    std::cout << file << ": " << ghost.endTime << " s, " << ghost.SampleCount() << " samples\n";
}

// The top speed is changed until the time fits.
static void RecordInTime(Run run) {
    constexpr int MostTries = 40;
    for (int tries = 0; tries < MostTries; ++tries) {
        Ptr<Replay> ghost = Record({run.track}, run.car);
        float late = ghost->endTime - run.time;
        if (std::abs(late) < 0.015f) return Write(run.file, *ghost);
        run.car.topSpeed += 2 * late;
    }
    throw Error(run.file + ": this car cannot be made to take its time");
}

static void RecordIfMissing(const Plan& plan, const Trial::Stats& car) {
    DizivUzerController::currentRace = RaceOf(plan); // which names the recording
    std::string file = "genericGhosts/" + DizivUzerReplay::GenerateGhostName();
    if (!IsThere(file)) Write(file, *Record(plan, car));
}

static std::vector<Plan> PlansOn(const std::string& track) {
    Json races = Json::Parse(Assets::Read("backend/races.json")).value();
    std::vector<Plan> plans;
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& item : races[kind].Items())
            if (auto plan = Records::FromJson<Plan>(item); plan->track == track) plans.push_back(*plan);
    return plans;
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
        if (run->file.empty())
            for (const Plan& plan : PlansOn(run->track)) RecordIfMissing(plan, run->car);
        else if (!IsThere(run->file))
            RecordInTime(*run);
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
