#include "tools/paintschool/School.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Lessons.h"
#include "tools/paintschool/Pupil.h"
#include <atomic>
#include <cmath>
#include <functional>
#include <thread>

static constexpr int Days = 2000, LessonsADay = 16;
static constexpr float FastestPace = 0.003f;

// Of the pictures, those in the game's own street; the others are made up. What it will see most comes last.
static float StreetShareOn(int day) { return day < Days / 10 * 9 ? 0.15f : 0.4f; }

static void OnAllCores(int count, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            for (int item; (item = next++) < count;) work(item);
        });
}

// Careful at first, then fast, and slower and slower towards the end.
static float PaceOn(int day) {
    const float done = float(day) / Days;
    return FastestPace * std::min(1.0f, done * 20) * (0.5f + 0.5f * std::cos(done * Pi));
}

PaintNetwork School::Teach(const Lessons& lessons, int64_t seed, const Progress& progress) {
    Pupil pupil(lessons.Paints(), seed);
    std::vector<Pupil::Correction> corrections(LessonsADay);
    for (int day = 0; day < Days; ++day) {
        OnAllCores(LessonsADay, [&](int lesson) {
            Pupil::Correction& correction = corrections[size_t(lesson)] = pupil.NoCorrection();
            Chance chance(seed << 32 | (day * LessonsADay + lesson));
            for (const Lessons::Example& example : lessons.Prepare(chance, StreetShareOn(day)))
                pupil.Study(example.picture, example.paint, correction, chance);
        });
        pupil.Learn(corrections, PaceOn(day));
        if (day % (Days / 100) == 0) progress(day * 100 / Days);
    }
    return pupil.Network();
}
