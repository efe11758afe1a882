#pragma once
#include "engine/files/Json.h"
#include <filesystem>
#include <map>
#include <set>
#include <vector>

// Checks all that the game is filled with, as a whole, and lists every miss at once.
class ContentCheck {
public:
    ContentCheck(const std::filesystem::path& assets, const std::filesystem::path& code);

    std::vector<std::string> Run();

    // By their path below the folder, open to tests that break them on purpose.
    std::map<std::string, Json> data;
    std::map<std::string, std::string> texts, scenes, sources;
    std::set<std::string> files;

    std::vector<std::string> misses; // so far
};
