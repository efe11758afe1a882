/*
 * Holds the list of figures and runs those that were asked for. Figures enter themselves in All()
 * when they are constructed, before main begins. PrintAll then forks a child for each match, which
 * measures, tells its numbers and exits, while the parent judges it by its exit status. The
 * numbers go to a copy of the standard output, apart from everything else the child writes.
 */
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

// Figures in other files are constructed in no fixed order among files. A static inside the
// function exists as soon as the first of them needs it.
static std::vector<const Figure*>& All() {
    static std::vector<const Figure*> all;
    return all;
}

Figure::Figure(std::string name, std::string unit, double (*measure)())
    : Figure(name, [=] { Tell(name, measure(), unit); }) {}

// The list keeps a bare pointer, so a figure has to live as long as the program, as the static
// ones do.
Figure::Figure(std::string name, std::function<void()> run) : name(std::move(name)), run(std::move(run)) {
    All().push_back(this);
}

// The copy is made before any child redirects its standard output, so Tell still reaches the real
// one.
static std::FILE* const figures = fdopen(dup(STDOUT_FILENO), "w");

void Figure::Tell(const std::string& name, double value, const std::string& unit) {
    std::fprintf(figures, "%s, %.3g, %s\n", name.c_str(), value, unit.c_str());
    // The child ends with std::_Exit, which does not flush; unflushed numbers would be lost.
    std::fflush(figures);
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

// Each in a process of its own, so that none finds loaded what another one has left. What else the game
// writes is shown only when a figure has failed.
bool Figure::PrintAll(const std::string& part) {
    bool areGood = true;
    for (const Figure* figure : All()) {
        if (figure->name.find(part) == std::string::npos) continue;
        std::FILE* words = std::tmpfile();
        pid_t child = fork();
        if (child == 0) {
            for (int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(fileno(words), stream);
            figure->Print();
            std::_Exit(0);
        }
        // The value stays -1 when fork fails, so that counts as a failure too, like a child that
        // was ended by an uncaught exception.
        int status = -1;
        if (child > 0) waitpid(child, &status, 0);
        if (status != 0) {
            std::rewind(words);
            for (int letter; (letter = std::fgetc(words)) != EOF;) std::fputc(letter, stderr);
            std::fprintf(stderr, "%s: failed\n", figure->name.c_str());
        }
        std::fclose(words);
        areGood &= status == 0;
    }
    return areGood;
}

int main(int count, char** arguments) {
    std::string part = count > 1 ? arguments[1] : "";
    if (part == FirstPicture::Option) FirstPicture::DrawAndExit();
    return Figure::PrintAll(part) ? 0 : 1;
}
