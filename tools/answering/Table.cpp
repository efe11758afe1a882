#include "tools/answering/Table.h"
#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include "tools/player/Controls.h"
#include "tools/player/Player.h"
#include "tools/player/UnseenGame.h"
#include <algorithm>
#include <fstream>
#include <iostream>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

static constexpr int64_t SignUpTime = 1800000000000, PlayTime = SignUpTime + 600000;

Table::Table(const Choice& choice) : choice(choice), folder(Folders::Home()) {
    for (auto& entry : fs::directory_iterator(Folders::BuiltIn().parent_path() / "tests/answers"))
        if (choice.action.empty() || entry.path().stem() == choice.action) actions.emplace_back(entry.path());
    if (actions.empty()) throw Error("there is no action " + choice.action);
    std::ranges::sort(actions, {}, &Action::name);
    std::erase_if(actions, [&, place = size_t(0)](const Action&) mutable {
        return place++ % choice.parts != choice.part;
    });
}

std::string Table::Case::Name() const {
    return action->name + " " + request->name + " " + std::string(NameOf(fault));
}

static Json ReadUsual(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    std::optional<Json> usual = Json::Parse(text.str());
    if (!usual) throw Error("it does not work without a fault");
    return *usual;
}

bool Table::Play() {
    SetUpPlayer();
    size_t failed = PlayAll(Cases(true));
    std::vector<Case> cases = Cases(false);
    failed += PlayAll(cases);
    std::cout << failed << " of " << cases.size() << " cases failed\n";
    return failed == 0;
}

// In the lobby, past the first steps, with enough to pay for all.
void Table::SetUpPlayer() const {
    pid_t game = fork();
    if (game == 0) {
        Folders::SetHome(folder / "start");
        std::istringstream steps("veteran Robin\ngrant greens 3000\ngrant tools 3000\nwait 5\n");
        auto signUp = [&](Player& player) { return player.Play(steps, std::cerr); };
        std::_Exit(UnseenGame{SignUpTime}.Run(signUp, std::cerr) ? 0 : 1);
    }
    int status = 0;
    if (waitpid(game, &status, 0) != game || status) throw Error("the player cannot be set up");
}

std::vector<Table::Case> Table::Cases(bool areWell) const {
    std::vector<Case> cases;
    for (const Action& action : actions)
        for (const Action::Request& request : action.requests)
            for (const EnumName& fault : NamesOf(Fault())) {
                Case next{&action, &request, Fault(fault.value)};
                bool isWell = next.fault == Fault::None;
                if (isWell != areWell || (isWell && &request != &action.requests.front())) continue;
                bool canLeave = !action.isNewcomers && !action.isSignedOut;
                if (!canLeave && next.fault >= Fault::Left) continue;
                if (next.fault == Fault::Twice && !action.IsPress()) continue;
                bool isChosen = choice.faults.empty() || choice.faults.contains(std::string(fault.name));
                if (isWell || isChosen) cases.push_back(next);
            }
    return cases;
}

size_t Table::PlayAll(const std::vector<Case>& cases) const {
    int running = 0;
    size_t failed = 0;
    auto awaitOne = [&] {
        int status = 0;
        wait(&status);
        failed += status != 0;
        --running;
    };
    for (const Case& next : cases) {
        if (running == choice.atOnce) awaitOne();
        if (fork() == 0) std::_Exit(PlayCase(next) ? 0 : 1);
        ++running;
    }
    while (running > 0) awaitOne();
    return failed;
}

bool Table::PlayCase(const Case& played) const {
    fs::path home = folder / std::to_string(getpid());
    if (!played.action->isNewcomers) fs::copy(folder / "start", home, fs::copy_options::recursive);
    Folders::SetHome(home);
    std::ostringstream faults;
    auto play = [&](Player& player) { return faults << Try(played, player), true; };
    UnseenGame{PlayTime}.Run(play, faults);
    fs::remove_all(home);
    if (faults.str().empty()) return true;
    std::cout << played.Name() + ":\n" + faults.str() << std::flush;
    return false;
}

std::string Table::Try(const Case& played, Player& player) const {
    fs::path usualFile = folder / played.action->name;
    Attempt attempt(player, *played.action, *played.request);
    std::string faults;
    try {
        if (played.fault == Fault::None)
            std::ofstream(usualFile) << attempt.Learn().ToText();
        else
            attempt.Play(played.fault, ReadUsual(usualFile));
    } catch (const std::exception& error) {
        faults = std::string("  ") + error.what() + "\n" + Controls().Describe();
    }
    for (const std::string& fault : attempt.Faults()) faults += "  " + fault + "\n";
    if (!choice.shots.empty()) fs::create_directories(choice.shots);
    if (!choice.shots.empty() && !faults.empty())
        player.Do("shot " + choice.shots + "/" + played.action->name + "-" + played.request->name + "-" +
                  std::string(NameOf(played.fault)) + ".png");
    return faults;
}
