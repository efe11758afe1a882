#include "engine/render/pictures/Texture.h"
#include "engine/scene/IdleVisitor.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/SceneFile.h"
#include <filesystem>
#include <gtest/gtest.h>

// Loads at once what the game loads when it is first wanted.
class LinkFollower : public IdleVisitor {
public:
    void Follow(Object& object) {
        for (auto& component : object.Components()) component->Class().VisitFields(*component, *this);
        for (Object* child : object.Children()) Follow(*child);
    }

protected:
    void Link(AssetLinkBase& link, const SceneClass* type) override {
        if (!link.IsEmpty()) Assets::Load(*type, link.name);
    }
};

static void ReadTemplate(const std::string& name) {
    for (auto& root : Assets::Load<Template>(name)->roots) LinkFollower().Follow(*root);
}

static void ReadAssets(const std::string& name) {
    LinkFollower links;
    for (auto& [id, asset] : SceneFile::ReadAssets(Assets::Read(name + ".xml"), name))
        asset->sceneClass->VisitFields(*asset, links);
}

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
                ReadTemplate(name.substr(name.find('/') + 1));
            else if (name.starts_with("scenes/"))
                ReadTemplate(name);
            else
                ReadAssets(name);
        } catch (const std::exception& error) {
            faults += name + ": " + error.what() + "\n";
        }
    }
    EXPECT_EQ(faults, "");
}
