#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>

namespace {

const std::map<std::string, int> Floors = {
    {"core", 1},   {"data", 1},        {"backend", 1}, {"outside", 1},                  // the ground
    {"ui", 2},     {"visuals", 2},                                                      // shared looks
    {"garage", 3}, {"progression", 3}, {"race", 3},    {"race_org", 3}, {"scanner", 3}, // the rooms
    {"shop", 3},   {"social", 3},      {"track", 3},                                    //
    {"shell", 4},                                                                       // the hall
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

int FloorOf(const std::string& path) { return Floors.at(path.substr(5, path.find('/', 5) - 5)); }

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
