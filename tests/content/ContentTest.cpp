#include "engine/files/Json.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

TEST(Content, EveryDataFileIsJson) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
        if (entry.path().extension() != ".json") continue;
        std::ifstream file(entry.path());
        std::string text(std::istreambuf_iterator<char>(file), {});
        EXPECT_TRUE(Json::Parse(text)) << entry.path();
    }
}
