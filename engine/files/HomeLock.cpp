#include "engine/files/HomeLock.h"
#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

// Rights alone don't tell: the disk may be full.
static bool TakesWrites(int folder) {
    const char* name = ".trial";
    unlinkat(folder, name, 0); // it may be a link to another file
    int file = openat(folder, name, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return false;
    bool isWritten = write(file, "?", 1) == 1;
    int reason = errno;
    close(file);
    unlinkat(folder, name, 0);
    errno = reason;
    return isWritten;
}

HomeLock::HomeLock() {
    std::signal(SIGXFSZ, SIG_IGN); // a limit on the size of files fails the write, as a full disk does
    const std::filesystem::path& home = Folders::Home();
    std::error_code error; // a folder that cannot be made cannot be opened either
    if (std::filesystem::create_directories(home, error))
        std::filesystem::permissions(home, std::filesystem::perms::owner_all, error);
    // The folder itself is locked: a file for that could be removed.
    folder = open(home.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool isTaken = folder >= 0 && flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (folder >= 0 && !isTaken && TakesWrites(folder)) return;
    std::string fault = isTaken ? "another copy of the game is using " + home.string()
                                : home.string() + " cannot be written (" + std::strerror(errno) + ")";
    if (folder >= 0) close(folder);
    throw Error(fault + "; --data DIR names another folder");
}

HomeLock::~HomeLock() { close(folder); }
