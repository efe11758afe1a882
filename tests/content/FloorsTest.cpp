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

TEST(Floors, IncludesLeadDownOrStayOnTheirFloor) {
    auto unused = Exceptions;
    for (auto& entry : std::filesystem::recursive_directory_iterator("game")) {
        if (!entry.is_regular_file()) continue;
        const std::string file = entry.path().string(), start = "#include \"game/";
        std::ifstream content(file);
        for (std::string line; std::getline(content, line);) {
            if (!line.starts_with(start)) continue;
            std::string included = line.substr(10, line.rfind('"') - 10);
            if (FloorOf(included) > FloorOf(file))
                EXPECT_EQ(unused[file].erase(included), 1u) << file << " includes " << included;
        }
    }
    for (auto& [file, includes] : unused) EXPECT_TRUE(includes.empty()) << file << " has left exceptions";
}

}
