#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "services/backend/Values.h"
#include "services/backend/rules/racing/Pace.h"
#include "tools/figures/play/PlayedGame.h"
#include "tools/racer/TimedRun.h"
#include <climits>
#include <cmath>
#include <iostream>
#include <map>

static double TimeOf(const Content& content, const Json& plan, const Json& type, int level) {
    float time = TimedRun(content, plan, type, level);
    if (std::isinf(time)) throw Error(TextOf(plan, "name") + ": " + type.ToText() + " did not finish");
    return time;
}

// At levels that lie evenly apart, from a new car to one at its top. What is known is not measured again.
static std::string TimesOf(const Content& content, const Json& plan, const Json& type) {
    constexpr int Steps = 3;
    int levels = int(content.Setting("car_settings", "max_car_level")) - 1;
    const Json& known = content.raceTimes[Pace::CourseName(Pace::CourseOf(plan))][*type.Text()];
    std::string text;
    for (int step = 0; step <= Steps; ++step) {
        auto time = known[step].Number();
        if (!time) time = TimeOf(content, plan, type, 1 + levels * step / Steps);
        text += (step ? ", " : "") + Culture::Invariant().Format(*time, "0.0");
    }
    return type.ToText() + ": [" + text + "]";
}

static void PrintCourse(const Content& content, const Json& plan) {
    PlayedGame game;
    StandIns::Running().backend.toLose = INT_MAX; // a refused result would lead away from the track
    std::string text;
    for (int count = 0; const Json& unicar : content.unicars["data"].Items())
        text += (count++ % 2 ? ", "
                 : count > 1 ? ",\n    "
                             : "\n    ") +
                TimesOf(content, plan, unicar["Uni_key"]);
    std::cout << "  \"" << Pace::CourseName(Pace::CourseOf(plan)) << "\": {" << text << "\n  }";
}

using Pipe = std::unique_ptr<FILE, int (*)(FILE*)>;

static std::string ReadToEnd(Pipe pipe) {
    std::string text;
    for (int letter; (letter = std::fgetc(pipe.get())) != EOF;) text += char(letter);
    if (pclose(pipe.release()) != 0) throw Error("a course could not be measured");
    return text;
}

// Drives every type of car through every course of the backend's races, each course in a process of its own.
int main(int count, char** arguments) try {
    Clock::UseVirtualTime(1800000000000);
    const Content content(Folders::BuiltIn());
    std::map<std::string, Json> courses;
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& plan : content.races[kind].Items())
            courses.emplace(Pace::CourseName(Pace::CourseOf(plan)), plan);
    if (count > 1) {
        PrintCourse(content, courses.at(arguments[1]));
        return 0;
    }
    std::vector<Pipe> pipes;
    for (auto& [name, plan] : courses)
        pipes.emplace_back(popen((std::string(arguments[0]) + " " + name).c_str(), "r"), pclose);
    std::string text;
    for (Pipe& pipe : pipes) text += (text.empty() ? "{\n" : ",\n") + ReadToEnd(std::move(pipe));
    if (!Files::Write("backend/race_times.json", text + "\n}\n", Folders::BuiltIn()))
        throw Error("the times cannot be written");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
