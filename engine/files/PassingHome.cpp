#include "engine/files/PassingHome.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include <cstdlib>

PassingHome::PassingHome() {
    std::string pattern = std::filesystem::temp_directory_path() / "kestrow-XXXXXX";
    if (!mkdtemp(pattern.data())) throw Error("the folder " + pattern + " cannot be made");
    path = pattern;
    Folders::SetHome(path);
}

PassingHome::~PassingHome() {
    Preferences::Save(); // what is written later would bring the folder back
    Files::FinishWriting();
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}
