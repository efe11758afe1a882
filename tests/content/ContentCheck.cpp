#include "tests/content/ContentCheck.h"
#include "game/core/storage/LoadHelper.h"
#include "game/race/ghost/Replay.h"
#include "tests/content/BackendDataCheck.h"
#include "tests/content/CollectionCheck.h"
#include "tests/content/TextCheck.h"
#include <fstream>

static std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

ContentCheck::ContentCheck(const std::filesystem::path& assets, const std::filesystem::path& code) {
    using Walk = std::filesystem::recursive_directory_iterator;
    for (auto& entry : Walk(assets)) {
        std::string name = entry.path().lexically_relative(assets), extension = entry.path().extension();
        files.insert(name);
        if (name.find("Ghost") != std::string::npos) { // recordings, whatever they are called
            if (entry.is_regular_file() && !LoadHelper::CastBytesToObject<Replay>(ReadFile(entry.path())))
                misses.push_back(name + " is no recording");
        } else if (extension == ".json") {
            std::optional<Json> json = Json::Parse(ReadFile(entry.path()));
            if (!json) misses.push_back(name + " is not JSON");
            data[name] = json.value_or(Json());
        }
        if (extension == ".txt") texts[name] = ReadFile(entry.path());
        if (extension == ".xml") scenes[name] = ReadFile(entry.path());
    }
    for (auto& entry : Walk(code))
        if (entry.is_regular_file()) sources[entry.path().lexically_relative(code)] = ReadFile(entry.path());
}

std::vector<std::string> ContentCheck::Run() {
    CollectionCheck(*this).Run();
    TextCheck(*this).Run();
    BackendDataCheck(*this).Run();
    return std::move(misses);
}
