#include "tools/figures/Figure.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include <cstdio>
#include <vector>

static std::vector<const Figure*>& All() {
    static std::vector<const Figure*> all;
    return all;
}

Figure::Figure(std::string name, std::string unit, double (*measure)())
    : name(std::move(name)), unit(std::move(unit)), measure(measure) {
    All().push_back(this);
}

void Figure::PrintAll(const std::string& part) {
    for (const Figure* figure : All()) {
        if (figure->name.find(part) == std::string::npos) continue;
        Clock::UseVirtualTime(1800000000000);
        std::printf("%s, %.3g, %s\n", figure->name.c_str(), figure->measure(), figure->unit.c_str());
        std::fflush(stdout);
        Loop::Quit();
    }
}

int main(int count, char** arguments) { Figure::PrintAll(count > 1 ? arguments[1] : ""); }
