#include "engine/files/Files.h"
#include "engine/core/Log.h"
#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <fnmatch.h>
#include <map>
#include <mutex>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// None when the name would lead out of the folder.
std::optional<fs::path> Locate(const std::string& name, const fs::path& folder) {
    fs::path relative = name;
    if (relative.is_absolute() || name.find('\0') != std::string::npos ||
        std::ranges::count(relative, "..")) {
        Log::Warning("a file name that leaves its folder was refused: " + name);
        return {};
    }
    return folder / relative;
}

std::optional<fs::path> LocateEntry(const std::string& name, const fs::path& folder) {
    return name.empty() || name == "." ? std::nullopt : Locate(name, folder);
}

std::optional<fs::path> LocateFile(const std::string& name, const fs::path& folder) {
    auto path = LocateEntry(name, folder);
    return path && path->has_filename() ? path : std::nullopt;
}

class OpenFile {
public:
    OpenFile(const fs::path& path, int flags) : number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~OpenFile() {
        if (number >= 0) close(number);
    }
    OpenFile(const OpenFile&) = delete;

    const int number;
};

bool MakeFolders(const fs::path& folder) {
    std::error_code error;
    if (fs::is_directory(folder, error)) return true;
    if (folder.has_parent_path() && folder.parent_path() != folder) MakeFolders(folder.parent_path());
    return mkdir(folder.c_str(), 0700) == 0 || errno == EEXIST;
}

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(size_t(written));
    }
    return true;
}

// As the game's clock says, which may be virtual.
void StampTime(int file) {
    int64_t now = Clock::UtcEpoch();
    const timespec times[] = {{now / 1000, now % 1000 * 1000000}, {now / 1000, now % 1000 * 1000000}};
    futimens(file, times);
}

enum class Outcome { Done, Failed, Overtaken };

Outcome TryReplace(const fs::path& path, const fs::path& temporary, std::string_view content) {
    OpenFile file(temporary, O_WRONLY | O_CREAT);
    struct stat mine, there;
    if (file.number < 0 || flock(file.number, LOCK_EX) != 0 || fstat(file.number, &mine) != 0)
        return Outcome::Failed;
    // Whoever held the lock has renamed this file: it is no longer the temporary one.
    if (stat(temporary.c_str(), &there) != 0 || there.st_ino != mine.st_ino) return Outcome::Overtaken;

    bool isWritten = ftruncate(file.number, 0) == 0 && WriteAll(file.number, content);
    if (isWritten && Clock::IsVirtual()) StampTime(file.number);
    // Tests, which run on virtual time, need not outlive a power cut.
    bool isFlushed = isWritten && (Clock::IsVirtual() || fsync(file.number) == 0);
    if (isFlushed && rename(temporary.c_str(), path.c_str()) == 0) return Outcome::Done;
    int reason = errno;
    unlink(temporary.c_str());
    errno = reason;
    return Outcome::Failed;
}

bool Replace(const fs::path& path, std::string_view content) {
    // Hidden, so that no listing finds it; always the same name, so that at most one is left lying when the
    // program is killed.
    fs::path temporary = path.parent_path() / ("." + path.filename().string() + ".new");
    MakeFolders(path.parent_path());
    Outcome outcome;
    do outcome = TryReplace(path, temporary, content);
    while (outcome == Outcome::Overtaken);
    if (outcome == Outcome::Failed)
        Log::Warning("the file " + path.filename().string() + " was not written: " + std::strerror(errno));
    return outcome == Outcome::Done;
}

// What was written aside and is not on the disk yet.
struct Waiting {
    std::mutex lock;
    std::map<fs::path, std::string> contents;
    std::map<fs::path, std::mutex> turns; // of whoever brings the file to the disk
};
// Never freed: a thread that cannot be stopped may outlive the main one.
Waiting& waiting = *new Waiting;

std::optional<std::string> FindWaiting(const fs::path& path) {
    std::lock_guard guard(waiting.lock);
    auto found = waiting.contents.find(path);
    return found == waiting.contents.end() ? std::nullopt : std::optional(found->second);
}

std::mutex& TurnOf(const fs::path& path) {
    std::lock_guard guard(waiting.lock);
    return waiting.turns[path];
}

// For whoever changes the file at once: nothing older may follow.
std::optional<std::string> TakeWaiting(const fs::path& path) {
    if (!FindWaiting(path)) return {}; // as nearly all files
    std::lock_guard turn(TurnOf(path));
    std::lock_guard guard(waiting.lock);
    auto taken = waiting.contents.extract(path);
    return taken ? std::optional(std::move(taken.mapped())) : std::nullopt;
}

// With what comes meanwhile. False when the disk refuses it.
bool WriteWaiting(const fs::path& path) {
    std::lock_guard turn(TurnOf(path));
    while (auto content = FindWaiting(path)) {
        if (!Replace(path, *content)) return false;
        std::lock_guard guard(waiting.lock);
        if (waiting.contents[path] == *content) waiting.contents.erase(path);
    }
    return true;
}

void StartWriting(const fs::path& path) {
    constexpr int64_t Pause = 10000; // a full disk stays full for a while
    auto write = [=] {
        if (!WriteWaiting(path)) MainQueue::After(Pause, [=] { StartWriting(path); });
    };
    Background::Start(write, {});
}

}

bool Files::Exists(const std::string& name, Folder folder) {
    auto path = LocateEntry(name, folder);
    std::error_code error;
    return path && (FindWaiting(*path) || fs::exists(*path, error));
}

std::optional<std::string> Files::ReadBytes(const std::string& name, Folder folder, size_t most) {
    auto path = LocateEntry(name, folder);
    if (!path) return {};
    if (auto content = FindWaiting(*path)) return content->substr(0, most);
    OpenFile file(*path, O_RDONLY);
    struct stat info;
    if (file.number < 0 || fstat(file.number, &info) != 0 || !S_ISREG(info.st_mode)) return {};
    std::string content(std::min(size_t(info.st_size), most), '\0');
    size_t size = 0;
    while (size < content.size()) {
        ssize_t count = read(file.number, content.data() + size, content.size() - size);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return {};
        if (count == 0) break;
        size += size_t(count);
    }
    content.resize(size);
    return content;
}

std::optional<std::string> Files::ReadText(const std::string& name, Folder folder) {
    auto text = ReadBytes(name, folder);
    if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
    return text;
}

bool Files::Write(const std::string& name, std::string_view content, Folder folder) {
    auto path = LocateFile(name, folder);
    if (!path) return false;
    auto earlier = TakeWaiting(*path);
    if (Replace(*path, content)) return true;
    if (earlier) WriteAside(name, std::move(*earlier), folder);
    return false;
}

bool Files::WriteAside(const std::string& name, std::string content, Folder folder) {
    auto path = LocateFile(name, folder);
    if (!path) return false;
    std::unique_lock guard(waiting.lock);
    bool isNew = waiting.contents.insert_or_assign(*path, std::move(content)).second;
    guard.unlock();
    if (isNew) StartWriting(*path);
    return true;
}

void Files::FinishWriting() {
    std::unique_lock guard(waiting.lock);
    auto contents = waiting.contents;
    guard.unlock();
    for (auto& [path, content] : contents)
        if (!WriteWaiting(path)) TakeWaiting(path);
}

bool Files::Delete(const std::string& name, Folder folder) {
    auto path = LocateEntry(name, folder);
    if (!path) return false;
    bool wasWaiting = TakeWaiting(*path).has_value(); // and may not have reached the disk
    return unlink(path->c_str()) == 0 || (wasWaiting && errno == ENOENT);
}

std::optional<DateTime> Files::WriteTime(const std::string& name, Folder folder) {
    auto path = LocateEntry(name, folder);
    struct stat info;
    if (!path || stat(path->c_str(), &info) != 0) return {};
    return DateTime::FromEpoch(info.st_mtim.tv_sec * 1000) + TimeSpan{info.st_mtim.tv_nsec / 100};
}

void Files::Touch(const std::string& name, Folder folder) {
    auto path = LocateEntry(name, folder);
    if (!path) return;
    OpenFile file(*path, O_RDONLY);
    if (file.number >= 0) StampTime(file.number);
}

bool Files::DeleteFolder(const std::string& name, Folder folder) {
    auto path = LocateEntry(name, folder);
    std::error_code error;
    return path && fs::is_directory(*path, error) && fs::remove_all(*path, error) != uintmax_t(-1);
}

std::vector<std::string> Files::List(const std::string& subFolder, const std::string& pattern, Depth depth,
                                     Folder folder) {
    std::vector<std::string> names;
    auto start = Locate(subFolder, folder);
    if (!start) return names;
    std::error_code error;
    fs::recursive_directory_iterator entry(*start, fs::directory_options::skip_permission_denied, error), end;
    for (; !error && entry != end; entry.increment(error)) {
        const fs::path& path = entry->path();
        bool isHidden = path.filename().native().starts_with('.');
        if (depth == Depth::Top || isHidden) entry.disable_recursion_pending();
        if (entry->is_regular_file(error) &&
            fnmatch(pattern.c_str(), path.filename().c_str(), FNM_PERIOD) == 0)
            names.push_back(path.lexically_relative(folder).string());
    }
    std::ranges::sort(names);
    return names;
}

Task<std::string> Files::Load(const std::string& name, Folder folder) {
    return Background::Run([=, folder = fs::path(folder)] { return ReadBytes(name, folder); });
}
