#include "engine/files/PassingHome.h"
#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include <cstdlib>

PassingHome::PassingHome() {
    std::string pattern = std::filesystem::temp_directory_path() / "kestrow-XXXXXX";
    if (!mkdtemp(pattern.data())) throw Error("the folder " + pattern + " cannot be made");
    path = pattern;
    Folders::SetHome(path);
}

PassingHome::~PassingHome() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}
