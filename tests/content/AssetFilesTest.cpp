#include "engine/render/pictures/Texture.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include <filesystem>
#include <gtest/gtest.h>

// Reading a file checks all that it refers to.
TEST(Content, EveryAssetFileCanBeRead) {
    std::filesystem::path assets = Assets::Path("");
    std::string faults;
    for (auto& entry : std::filesystem::recursive_directory_iterator(assets)) {
        bool isPicture = entry.path().extension() == ".png";
        if (!isPicture && entry.path().extension() != ".xml") continue;
        std::string name = std::filesystem::relative(entry.path(), assets).replace_extension();
        try {
            if (isPicture)
                Assets::Load<Texture>(name)->Read();
            else if (name.starts_with("templates/"))
                Assets::Load<Template>(name.substr(name.find('/') + 1));
            else if (name.starts_with("scenes/"))
                Assets::Load<Template>(name);
            else
                Assets::Names(name);
        } catch (const std::exception& error) {
            faults += name + ": " + error.what() + "\n";
        }
    }
    EXPECT_EQ(faults, "");
}
