#include "engine/core/Error.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/DizivUzerController.h"
#include "game/race/RaceRehearsal.h"
#include "tools/figures/Allocations.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"
#include "tools/racer/Habits.h"
#include "tools/racer/Trial.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <numeric>
#include <span>

static constexpr double LongestFrame = 0.16; // real seconds: eight steps
static constexpr int Laps = 7;

namespace {

// Measures the steps that another one follows in the same frame: nothing else lies between them.
class StepWatch : public Component {
public:
    std::vector<double> microseconds, allocations;

    void OnFixedStep() override {
        if (isRunning && Trial::Race().IsRaceGoing()) {
            std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
            allocations.push_back(double(AllocationCount() - count));
            microseconds.push_back(time.count());
        }
        isRunning = true;
        count = AllocationCount();
        start = std::chrono::steady_clock::now();
    }
    void OnUpdate() override { isRunning = false; }

    // Of the steps in which nothing was hit, thrown or triggered: only those take no memory.
    std::vector<double> CalmMicroseconds() const {
        std::vector<double> calm;
        for (size_t i = 0; i < microseconds.size(); ++i)
            if (allocations[i] == 0) calm.push_back(microseconds[i]);
        return calm;
    }

private:
    bool isRunning = false;
    size_t count = 0;
    std::chrono::steady_clock::time_point start;
};
REGISTER_COMPONENT(StepWatch);

// A good lap against a ghost, in town unless it is told otherwise, from the start signal on.
class Lap {
public:
    explicit Lap(Ptr<MVRace> race = ScriptedRaces::MakeSecond())
        : trial(std::move(race), MVCarHandler::playerCarlist.at(0)) {
        for (; Trial::Race().inCountDown; PlayedGame::Frames(1)) thumb.Move();
    }

    // The milliseconds of each frame.
    std::vector<double> Drive(const std::function<void()>& frame) {
        std::vector<double> times;
        for (; Trial::Race().IsRaceGoing(); times.push_back(ShortestOf(1, frame))) thumb.Move();
        return times;
    }
    const StepWatch& WatchSteps() {
        auto& watch = Object::Create("Watch").Add<StepWatch>();
        Drive([] { Loop::Frame(LongestFrame / 2); }); // in longer ones the finger is too late for a clean lap
        return watch;
    }

private:
    Trial trial;
    Thumb thumb{Habits::Skilled()};
};

}

static double Mean(std::span<const double> values) {
    return std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

// Of the times within a lap. Laps are alike, so the shortest run of each stretch is one that was not
// disturbed.
static double MeanOfShortest(const std::function<std::vector<double>()>& timeLap) {
    constexpr size_t Stretches = 40;
    std::vector<double> shortest(Stretches, 1e9);
    for (int lap = 0; lap < Laps; ++lap) {
        std::vector<double> times = timeLap();
        auto start = [&](size_t stretch) { return times.data() + stretch * times.size() / Stretches; };
        for (size_t i = 0; i < Stretches; ++i)
            shortest[i] = std::min(shortest[i], Mean({start(i), start(i + 1)}));
    }
    return Mean(shortest);
}

static double FrameWork(double seconds) {
    PlayedGame game;
    return MeanOfShortest([=] { return Lap().Drive([=] { Loop::Frame(seconds); }); });
}

static void DrawRace() {
    Screen::DrawNextFrames(1);
    Loop::Frame(LongestFrame);
    glFinish(); // as showing the picture would
}

static double PeakMemory(void (*frame)(), int framesDrawnBefore = 0) {
    Window::OpenOffscreen({750, 1334});
    DrawRace();
    double bare = MegabytesInUse(), peak = 0;
    Screen::DrawNextFrames(framesDrawnBefore);
    PlayedGame game;
    Lap lap;
    RaceRehearsal::Draw(); // as behind the race's cover
    lap.Drive([&] {
        frame();
        peak = std::max(peak, MegabytesInUse());
    });
    return peak - bare;
}

static const Figure pace("a race without drawing, in frames of 0.16 s", "times real time",
                         [] { return LongestFrame * 1000 / FrameWork(LongestFrame); });

static const Figure raceStep("a step of a race: car, ghost, followers, camera", "µs", [] {
    PlayedGame game;
    return MeanOfShortest([] { return Lap().WatchSteps().microseconds; });
});

static Ptr<MVRace> RaceAgainstGhost(const std::string& track, const std::string& special) {
    Ptr<MVRace> race = ScriptedRaces::MakeSecond();
    race->track_key = track;
    race->special = special;
    race->participants.at(0)->ghost_file_name = "genericGhosts/" + track + "_1" + special + ".json";
    return race;
}

// Of a track and a special race each.
static double WorstStep(const std::vector<std::pair<std::string, std::string>>& races) {
    PlayedGame game;
    double worst = 0;
    for (auto& race : races) {
        auto timeLap = [&] {
            return Lap(RaceAgainstGhost(race.first, race.second)).WatchSteps().CalmMicroseconds();
        };
        worst = std::max(worst, MeanOfShortest(timeLap));
    }
    return worst;
}

static const Figure worstStep("a calm step of a race on the worst track", "µs", [] {
    return WorstStep({{"city0", ""}, {"offroad2", ""}, {"sport0", ""}, {"offroad2", "monster"}});
});

static const Figure towingStep("a calm step of a race in which something is pulled, at worst", "µs",
                               [] { return WorstStep({{"city0", "trailer"}, {"offroad2", "caravan"}}); });

static const Figure raceAllocations("a step of a race: memory taken", "allocations", [] {
    PlayedGame game;
    return Mean(Lap().WatchSteps().allocations);
});

static const Figure
    takingSteps("a step of a race: those that take memory, as something is triggered", "%", [] {
        PlayedGame game;
        std::vector<double> taken = Lap().WatchSteps().allocations;
        return 100 - 100 * double(std::ranges::count(taken, 0)) / double(taken.size());
    });

static const Figure frame("game work of a frame in a race", "ms",
                          [] { return FrameWork(PlayedGame::FrameTime); });

static const Figure memory("peak memory in a race without drawing, beyond a bare window's", "MB",
                           [] { return PeakMemory([] { Loop::Frame(LongestFrame); }); });

// Textures, meshes and programs then lie in the process once more.
static const Figure drawn("the same for a race that is drawn, in software where there is no graphics chip",
                          "MB", [] { return PeakMemory(DrawRace); });

static const Figure drawnSession("the same when all was drawn from the start of the game", "MB", [] {
    constexpr int Endless = 1 << 30;
    return PeakMemory(DrawRace, Endless);
});
