#include "tools/figures/Figure.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Loop.h"
#include "tools/figures/FirstPicture.h"
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

static std::vector<const Figure*>& All() {
    static std::vector<const Figure*> all;
    return all;
}

Figure::Figure(std::string name, std::string unit, double (*measure)())
    : Figure(name, [=] { Tell(name, measure(), unit); }) {}

Figure::Figure(std::string name, std::function<void()> run) : name(std::move(name)), run(std::move(run)) {
    All().push_back(this);
}

void Figure::Tell(const std::string& name, double value, const std::string& unit) {
    std::printf("%s, %.3g, %s\n", name.c_str(), value, unit.c_str());
    std::fflush(stdout);
}

double MegabytesInUse() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (double kilobytes; word == "VmRSS:" && status >> kilobytes) return kilobytes / 1024;
    throw Error("the system does not tell the memory in use");
}

void Figure::Print() const {
    Clock::UseVirtualTime(1800000000000);
    run();
    Loop::Quit();
}

// Each in a process of its own, so that none finds loaded what another one has left.
bool Figure::PrintAll(const std::string& part) {
    bool areGood = true;
    for (const Figure* figure : All()) {
        if (figure->name.find(part) == std::string::npos) continue;
        pid_t child = fork();
        if (child == 0) {
            figure->Print();
            std::_Exit(0);
        }
        int status = -1;
        if (child > 0) waitpid(child, &status, 0);
        if (status != 0) std::fprintf(stderr, "%s: failed\n", figure->name.c_str());
        areGood &= status == 0;
    }
    return areGood;
}

int main(int count, char** arguments) {
    std::string part = count > 1 ? arguments[1] : "";
    if (part == FirstPicture::Option) FirstPicture::DrawAndExit();
    return Figure::PrintAll(part) ? 0 : 1;
}
