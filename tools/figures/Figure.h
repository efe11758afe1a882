#pragma once
#include <chrono>
#include <ctime>
#include <functional>
#include <string>

// A number that tools/bench measures and prints. Each stands in the file of its room:
//     static const Figure list("a list of 100 cars opens", "ms", [] { return ShortestOf(20, [&] { ... }); });
// It may use the whole engine, which is empty and on virtual time when it begins.
class Figure {
public:
    Figure(std::string name, std::string unit, double (*measure)());
    // Several numbers from one run, which it tells itself.
    Figure(std::string name, std::function<void()> run);
    static void Tell(const std::string& name, double value, const std::string& unit);
    // Those whose name holds the text. False when one has failed.
    static bool PrintAll(const std::string& part);

private:
    void Print() const;

    std::string name;
    std::function<void()> run;
};

// Milliseconds for a frame with its picture: all on the processors, 750 x 1334 pixels.
double PictureTime();
double MegabytesInUse();

// In milliseconds: the other runs were disturbed.
template <class Action> double ShortestOf(int runs, Action&& action) {
    double shortest = 1e9;
    while (runs-- > 0) {
        auto start = std::chrono::steady_clock::now();
        action();
        std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        shortest = std::min(shortest, time.count());
    }
    return shortest;
}

// Milliseconds of this thread: virtual time waits for the others, a player does not.
template <class Action> double OwnTime(Action&& action) {
    timespec start, end;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &start);
    action();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &end);
    return double(end.tv_sec - start.tv_sec) * 1e3 + double(end.tv_nsec - start.tv_nsec) / 1e6;
}
