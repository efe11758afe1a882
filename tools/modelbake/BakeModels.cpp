#include "engine/core/Error.h"
#include "engine/render/Mesh.h"
#include "engine/render/models/Model.h"
#include "engine/scene/assets/Assets.h"
#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

// A file for each, named as the mesh. A game that runs meanwhile keeps the old ones until all are done.
void Bake(const std::filesystem::path& folder) {
    std::filesystem::path assets = Assets::Path(""), to = folder / "new";
    std::filesystem::remove_all(to);
    for (auto& entry : std::filesystem::recursive_directory_iterator(assets / "models")) {
        auto file = std::filesystem::relative(entry.path(), assets);
        if (file.extension() != ".xml") continue;
        std::filesystem::create_directories(to / file.parent_path());
        for (std::string name : Assets::Names(file.replace_extension())) {
            if (name.ends_with('#')) name.pop_back(); // the only one in its file
            std::ofstream stream(to / name, std::ios::binary);
            try {
                stream << Assets::Load<Model>(name)->ToMesh()->ToBytes();
            } catch (const std::exception& error) {
                throw Error(name + ": " + error.what());
            }
            if (!stream.flush()) throw Error(name + " cannot be written");
        }
    }
    std::filesystem::remove_all(folder / "models");
    std::filesystem::rename(to / "models", folder / "models");
    std::filesystem::remove(to);
}

}

// Makes the meshes that the game loads from the numbers of their models; the build runs it.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw Error("it is called as \"bake_models models FOLDER\"");
        Bake(arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "bake_models: %s\n", error.what());
        return 1;
    }
}
