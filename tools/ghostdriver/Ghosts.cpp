#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/scene/Loop.h"
#include "game/race/DizivUzerController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "tools/ghostdriver/GhostDriver.h"
#include <algorithm>
#include <cmath>
#include <iostream>

// A ghost of the game's own, and the time that it should take; 0: a little longer than the best run.
struct Ghost {
    std::string track;
    int laps;
    bool reversed;
    std::string file;
    float time;
    GhostDriver::Stats stats = {};
};

static constexpr float Handicap = 1.04f; // good players win
static constexpr float NearEnough = 0.1f;

static Ptr<MVRace> RaceOf(const Ghost& ghost) {
    auto race = Make<MVRace>();
    race->track_key = ghost.track;
    race->laps = ghost.laps;
    race->reversed = ghost.reversed;
    return race;
}

// Drivers of all tempers try; the one whose time is the nearest is taken. When nobody comes near a time that
// is given, they try again with a slower car.
static Ptr<Replay> Record(const Ghost& ghost) {
    std::vector<Ptr<Replay>> runs;
    auto time = [](const Ptr<Replay>& run) { return run->endTime; };
    auto distance = [&](const Ptr<Replay>& run) { return std::abs(run->endTime - ghost.time); };
    GhostDriver::Stats stats = ghost.stats;
    for (int tries = ghost.time > 0 ? 5 : 1; tries > 0; --tries, stats.topSpeed -= 3)
        for (float trust = 4; trust <= 24; trust += 0.5f) {
            auto run = GhostDriver(stats, trust).Drive(RaceOf(ghost));
            if (!run) continue;
            if (distance(run) < NearEnough) return run;
            runs.push_back(run);
        }
    if (runs.empty()) throw Error("nobody comes to the finish of " + ghost.track);
    if (ghost.time > 0) return std::ranges::min(runs, {}, distance);
    float wanted = std::ranges::min(runs, {}, time)->endTime * Handicap;
    return std::ranges::min(runs, {},
                            [&](const Ptr<Replay>& run) { return std::abs(run->endTime - wanted); });
}

int main() try {
    Clock::UseVirtualTime(1800000000000);
    std::vector<Ghost> ghosts = {{"onboard0", 1, false, "onboardingGhost1.json", 27.41f, {58, 45, 60}},
                                 {"city0", 1, false, "onboardingGhost2.json", 25.51f, {62, 55, 80}}};
    for (auto [laps, reversed] : {std::pair(1, false), {2, false}, {2, true}}) {
        Ghost ghost{"city0", laps, reversed, "", 0};
        DizivUzerController::currentRace = RaceOf(ghost);
        ghost.file = "genericGhosts/" + DizivUzerReplay::GenerateGhostName();
        ghosts.push_back(ghost);
    }
    for (const Ghost& ghost : ghosts) {
        auto run = Record(ghost);
        run->playerID = "ghostPlayer";
        run->carID = "ghostCar";
        if (!Files::Write(ghost.file, run->ToBytes(), Folders::BuiltIn()))
            throw Error("cannot write " + ghost.file);
        std::cout << ghost.file << ": " << run->endTime << " s\n";
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
