#include "engine/files/Folders.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

fs::path FindHome() {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && fs::path(data).is_absolute()) return fs::path(data) / "kestrow";
    const char* home = std::getenv("HOME");
    const passwd* user = home && *home ? nullptr : getpwuid(getuid());
    if (user) home = user->pw_dir;
    if (!home || !*home) throw Error("no home folder: name a folder for the game's data with --data");
    return fs::path(home) / ".local/share/kestrow";
}

// Installed games have it beside the program, built ones beside the sources, some folders further up.
fs::path FindBuiltIn() {
    fs::path folder = fs::read_symlink("/proc/self/exe").parent_path();
    for (int level = 0; level < 4; ++level, folder = folder.parent_path())
        if (fs::is_directory(folder / "assets")) return folder / "assets";
    throw Error("the folder \"assets\" is missing beside the program");
}

struct Places {
    fs::path home, root, data;
    std::string environment = "live";

    void Arrange(const fs::path& newHome) {
        home = newHome;
        root = home / environment;
        data = root / "files";
    }
};

Places& ChosenPlaces() {
    static Places places;
    return places;
}

// The user's home is only looked for when no other was named.
Places& Current() {
    if (ChosenPlaces().home.empty()) ChosenPlaces().Arrange(FindHome());
    return ChosenPlaces();
}

}

const fs::path& Folders::Home() { return Current().home; }
const fs::path& Folders::Root() { return Current().root; }
const fs::path& Folders::Data() { return Current().data; }

fs::path Folders::Desktop() {
    const char* user = std::getenv("HOME");
    fs::path desktop = fs::path(user ? user : "") / "Desktop";
    std::error_code error;
    bool isThere = desktop.is_absolute() && fs::is_directory(desktop, error);
    return isThere && !Clock::IsVirtual() ? desktop : Home() / "desktop";
}

void Folders::SetHome(const fs::path& folder) { ChosenPlaces().Arrange(fs::absolute(folder)); }

void Folders::SetEnvironment(const std::string& name) {
    Current().environment = name;
    Current().Arrange(Current().home);
}

const std::string& Folders::Environment() { return Current().environment; }

const fs::path& Folders::BuiltIn() {
    static const fs::path folder = FindBuiltIn();
    return folder;
}
