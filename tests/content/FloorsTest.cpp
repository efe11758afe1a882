#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <stdexcept>
#include <vector>

namespace {

const std::vector<std::set<std::string>> Floors = {
    {"core", "data", "backend", "outside"},
    {"ui", "visuals"},
    {"garage", "progression", "race", "race_org", "track", "scanner", "shop", "social"},
    {"shell"},
};

// Includes that lead up all the same.
const std::map<std::string, std::set<std::string>> Exceptions = {
    // The hub knows everything that lives for the whole run.
    {"game/core/MVManagers.cpp",
     {"game/race_org/list/MVRaceList.h", "game/ui/MVMessage.h", "game/ui/loading/MVSceneloader.h"}},
    // What lies over all scenes is found there, and waits its turn with the messages.
    {"game/ui/MVMessage.cpp",
     {"game/progression/achievements/ShowAchievements.h",
      "game/progression/toolbox/opening/ToolboxVisualizer.h", "game/social/profile/ShowFriendAll.h"}},
    // Messages tell of rewards and achievements with the very panels of their rooms.
    {"game/ui/message/MessagePanel.cpp",
     {"game/progression/achievements/AchievementStars.h",
      "game/progression/toolbox/content/ToolboxContent.h"}},
    // A purchase may take the connection for a moment.
    {"game/ui/message/NetworkIssue.cpp", {"game/shop/MVShop.h"}},
    // The car that the lobby shows is the one that is raced.
    {"game/race_org/quick/MVQuickRace.cpp", {"game/shell/lobby/LobbyBackground.h"}},
};

auto FloorOf(const std::string& path) {
    std::string room = path.substr(5, path.find('/', 5) - 5);
    auto floor = std::ranges::find_if(Floors, [&](auto& rooms) { return rooms.contains(room); });
    if (floor == Floors.end()) throw std::runtime_error(room + " has no floor");
    return floor;
}

// Calls it with a file and the name that stands in the include.
template <class Action> void ForEachInclude(const std::string& folder, Action&& action) {
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream content(entry.path());
        for (std::string line; std::getline(content, line);)
            if (line.starts_with("#include \""))
                action(entry.path().string(), line.substr(10, line.rfind('"') - 10));
    }
}

TEST(Floors, IncludesLeadDownOrStayOnTheirFloor) {
    auto unused = Exceptions;
    ForEachInclude("game", [&](const std::string& file, const std::string& included) {
        if (included.starts_with("game/") && FloorOf(included) > FloorOf(file))
            EXPECT_EQ(unused[file].erase(included), 1u) << file << " includes " << included;
    });
    for (auto& [file, includes] : unused) EXPECT_TRUE(includes.empty()) << file << " has left exceptions";
}

TEST(Floors, TheGameStandsOnItsServicesAndTheEngine) {
    const std::vector<std::string> folders = {"engine", "services", "game", "tools", "tests"};
    for (auto folder = folders.begin(); folder != folders.end() - 2; ++folder)
        ForEachInclude(*folder, [&](const std::string& file, const std::string& included) {
            std::string top = included.substr(0, included.find('/'));
            EXPECT_TRUE(std::find(folder + 1, folders.end(), top) == folders.end())
                << file << " includes " << included;
        });
}

}
