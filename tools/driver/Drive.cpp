#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Folders.h"
#include "engine/files/HomeLock.h"
#include "engine/files/PassingHome.h"
#include "services/Switches.h"
#include "tools/player/Player.h"
#include "tools/player/UnseenGame.h"
#include "tools/player/WindowSteps.h"
#include <fstream>
#include <iostream>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

static constexpr const char* Usage =
    "Usage: tools/drive [--data DIR] [--size 750x1334] [--language ru] [--scene NAME] FILE\n"
    "Plays the steps in a file (- for standard input) against the game, offscreen and in virtual time.\n"
    "  wait 2.5 | wait scene NAME | wait object NAME | wait gone NAME    and, behind a name: within 10\n"
    "  tap NAME [twice] | hold NAME 1.5 | drag NAME 0 -400 | type NAME some words\n"
    "  until NAME tap OTHER    any step, again and again until NAME can be touched\n"
    "  pinch NAME 2 | fingers 4 [1.5] | wheel NAME -3 | window 1920x1080 | window unfocus|focus|hide|show\n"
    "  race city0 [reverse] [night] | race onboardingRace1 [reverse] | race race_city_sprint|listed|quick\n"
    "  drive | drive 4    with good timing, to the finish or for a time\n"
    "  press 1.5 | press | release | key back    a finger on the middle of the screen; a key\n"
    "  expect NAME some words | shot FILE.png | offline | online\n"
    "  record FILE.wav    all sound from here on | fits    no text may be cut off now; told at the end\n"
    "  error some words    from here on an error with these words is expected; any other fails the steps\n"
    "  child 7 2000    so many actions at random from a seed, while the services fail now and then\n"
    "  kill    ends the game at once; for further steps it is started again\n"
    "  veteran Robin | veteran    signs up, or takes who is signed in; skips the first steps, into the "
    "lobby\n"
    "A NAME is an object's, an operation bound to it, the class of a component on it, or \"its text\".\n";

struct Options {
    std::string data, language = "en", scene = "MVFirstScene", file;
    glm::ivec2 size{750, 1334};
};

static Options Parse(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        if (option == "--data" || option == "--language" || option == "--scene" || option == "--size") {
            if (value.empty()) throw Error(option + " needs a value");
            if (option == "--size")
                options.size = WindowSteps::ParseSize(value);
            else
                (option == "--data"    ? options.data
                 : option == "--scene" ? options.scene
                                       : options.language) = value;
            ++i;
        } else if (options.file.empty() && (option == "-" || !option.starts_with('-'))) {
            options.file = option;
        } else {
            throw Error("unknown option " + option);
        }
    }
    if (options.file.empty()) throw Error("a file of steps is missing");
    return options;
}

// Time goes on from one run to the next in the same folder, also after a killed one.
class LastingTime {
public:
    int64_t Read() const {
        int64_t time = 1800000000000;
        std::ifstream(file) >> time;
        return time;
    }
    void Write() const { std::ofstream(file) << Clock::UtcEpoch(); }

private:
    std::filesystem::path file = Folders::Home() / "drive_time";
};

static bool StartGame(const Options& options, const std::string& lines) {
    std::istringstream steps(lines);
    LastingTime time;
    auto play = [&](Player& player) {
        player.onStep = [&] { time.Write(); };
        bool isGood = player.Play(steps, std::cerr);
        time.Write();
        return isGood;
    };
    return UnseenGame{time.Read(), options.size, options.scene, options.language}.Run(play, std::cerr);
}

// For steps that end by killing the game.
static bool StartGameApart(const Options& options, const std::string& lines) {
    pid_t game = fork();
    if (game == 0) std::_Exit(StartGame(options, lines) ? 0 : 1);
    int status = 0;
    return game > 0 && waitpid(game, &status, 0) == game && status == 0;
}

static bool Play(const Options& options, std::istream& steps) {
    std::optional<PassingHome> home;
    if (options.data.empty())
        home.emplace();
    else
        Folders::SetHome(options.data);
    HomeLock lock;
    std::string lines, line;
    for (size_t number = 1; std::getline(steps, line); ++number) {
        lines += line + "\n";
        if (line != "kill") continue;
        if (!StartGameApart(options, lines)) return false;
        lines.assign(number, '\n'); // the steps keep their numbers
    }
    return lines.find_first_not_of('\n') == std::string::npos || StartGame(options, lines);
}

static void PrintUsage(std::ostream& text) {
    text << Usage << "Steps for the outside services:\n";
    for (const std::string& line : Switches::Help()) text << "  " << line << "\n";
}

int main(int count, char** arguments) {
    if (count == 2 && arguments[1] == std::string("--help")) {
        PrintUsage(std::cout);
        return 0;
    }
    std::optional<Options> options;
    try {
        options = Parse(count, arguments);
        if (options->file == "-") return Play(*options, std::cin) ? 0 : 1;
        std::ifstream steps(options->file);
        if (!steps) throw Error("there is no file " + options->file);
        return Play(*options, steps) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        if (!options) PrintUsage(std::cerr);
        return 2;
    }
}
