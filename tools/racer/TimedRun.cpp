#include "tools/racer/TimedRun.h"
#include "engine/core/math/Random.h"
#include "game/data/cars/Car.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Cars.h"
#include "tools/racer/Habits.h"
#include "tools/racer/Trial.h"
#include <cmath>

static float TimeByHand(const Json& plan, const Ptr<Car>& car, int seed) {
    Random::Seed(1);
    Trial trial(Trial::RaceOn(TextOf(plan, "track"), int(Whole(plan, "laps")), Flag(plan, "reversed"),
                              TextOf(plan, "special")),
                car);
    return trial.Drive(Habits::ByHand(seed), 0.04).value_or(INFINITY);
}

float TimedRun(const Content& content, const Json& plan, const Json& type, int level) {
    constexpr int Runs = 5;
    Json car = Cars::Describe(content, {{"unicar", type}, {"color", "FFFFFF"}, {"level", level}}, "trial");
    for (auto& [stat, points] : car["stats"].EditMembers()) points = level - 1;
    float sum = 0;
    for (int seed = 1; seed <= Runs; ++seed) sum += TimeByHand(plan, Car::GetCarFromGSData(car), seed);
    return sum / Runs;
}
