/*
 * Answers questions about a Linux machine from its system files and interfaces, and handles links,
 * the clipboard and warnings of low memory. The description of the machine is read once and kept,
 * while language, network and identity are looked up at each call. The checks of memory repeat
 * through the main queue and compare with the description that Info keeps. On virtual time a link
 * is only reported, and no program is started.
 */
#include "engine/core/Device.h"
#include "engine/core/Log.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Guid.h"
#include <SDL.h>
#include <cstring>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <optional>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

// The rest of the first line that starts with the given words, after the separator.
std::string Find(const char* path, std::string_view start, char separator) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(start)) continue;
        size_t from = line.find_first_not_of(" \t\"", line.find(separator) + 1);
        size_t to = line.find_last_not_of(" \"");
        return from > to ? "" : line.substr(from, to - from + 1);
    }
    return "";
}

std::string FirstLine(const char* path) {
    std::string line;
    std::getline(std::ifstream(path), line);
    return line;
}

std::string Otherwise(const std::string& text, const char* other) { return text.empty() ? other : text; }

// The file counts in kilobytes: "8388608 kB" gives 8192, as atoi stops at the blank. A missing
// entry gives 0.
int Megabytes(const char* kind) { return std::atoi(Find("/proc/meminfo", kind, ':').c_str()) / 1024; }

Device::Description Describe() {
    Device::Description info;
    info.model = Otherwise(FirstLine("/sys/devices/virtual/dmi/id/product_name"), "PC");
    char name[HOST_NAME_MAX + 1] = "";
    // One byte less than the array, so a name that is cut off still ends in a zero.
    gethostname(name, sizeof name - 1);
    info.name = name;
    info.operatingSystem = Otherwise(Find("/etc/os-release", "PRETTY_NAME", '='), "Linux");
    info.platform = "Linux";
    info.cpu = Otherwise(Find("/proc/cpuinfo", "model name", ':'), "unknown");
    info.cpuCount = int(std::thread::hardware_concurrency());
    info.cpuMegahertz =
        std::atoi(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").c_str()) / 1000;
    // Not every machine has that file; atoi then gives 0, and the speed of the moment has to do.
    if (!info.cpuMegahertz) info.cpuMegahertz = std::atoi(Find("/proc/cpuinfo", "cpu MHz", ':').c_str());
    info.memoryMegabytes = Megabytes("MemTotal");
    return info;
}

std::optional<Device::Network> fixedNetwork;

bool StartProgram(const char* program, const std::string& argument) {
    char* const arguments[] = {const_cast<char*>(program), const_cast<char*>(argument.c_str()), nullptr};
    pid_t process;
    int error = posix_spawnp(&process, program, nullptr, nullptr, arguments, environ);
    if (error) {
        Log::Warning(std::string(program) + " could not be started: " + std::strerror(error));
        return false;
    }
    // A child that nobody waits for would stay in the process table. A thread waits, so the caller
    // need not.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}

// Hands its result to the next check, so the event comes once on a fall below a twentieth of the
// memory, 800 of 16000 megabytes, and again only after a recovery.
void CheckMemory(bool wasLow) {
    bool isLow = Megabytes("MemAvailable") < Device::Info().memoryMegabytes / 20;
    SDL_Event event{.type = SDL_APP_LOWMEMORY};
    if (isLow && !wasLow) SDL_PushEvent(&event);
    MainQueue::After(5000, [isLow] { CheckMemory(isLow); });
}

}

// Callers get the description itself: what they change stays changed for all.
Device::Description& Device::Info() {
    static Description info = Describe();
    return info;
}

// Kept twice: it may be the only key to an account.
std::string Device::UniqueId() {
    auto read = [](const char* name) {
        auto text = Files::ReadText(name, Folders::Home());
        return text ? Guid::Parse(*text) : std::nullopt;
    };
    // Either copy restores the other; a new identity is made only if neither can be read. Where
    // they differ, the first wins and the spare stays as it is.
    std::optional<Guid> first = read("device"), spare = read("device.spare");
    std::string id = (first ? *first : spare ? *spare : Guid::Random()).ToText();
    if (!first) Files::Write("device", id, Folders::Home());
    if (!spare) Files::Write("device.spare", id, Folders::Home());
    return id;
}

std::string Device::Language() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        if (!locale || !*locale) continue;
        // "de_DE.UTF-8" gives "de", "C" gives "en". The first variable that is set decides, even
        // if its code is of no use.
        std::string_view code(locale, std::strcspn(locale, "_.@"));
        return code.size() == 2 ? std::string(code) : "en";
    }
    return "en";
}

Device::Network Device::Reachability() {
    if (fixedNetwork) return *fixedNetwork;
    Network found = Network::None;
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return found;
    for (ifaddrs* each = interfaces; each; each = each->ifa_next) {
        int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        bool isUp = (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
        if (!isUp || (family != AF_INET && family != AF_INET6)) continue;
        std::string_view name = each->ifa_name;
        bool isCarrier = name.starts_with("ww") || name.starts_with("ppp") || name.starts_with("rmnet");
        // An interface that is not a carrier's outranks one that is, in whatever order they come:
        // wwan0 and then eth0 gives Local.
        if (found != Network::Local) found = isCarrier ? Network::Carrier : Network::Local;
    }
    freeifaddrs(interfaces);
    return found;
}

void Device::SetReachability(Network network) { fixedNetwork = network; }

bool Device::OpenLink(const std::string& address) {
    auto hasScheme = [&](const char* scheme) {
        return strncasecmp(address.c_str(), scheme, std::strlen(scheme)) == 0;
    };
    if (!hasScheme("http://") && !hasScheme("https://") && !hasScheme("mailto:")) {
        Log::Warning(address.empty() ? "there is no address to open"
                                     : "an address of this kind is not opened");
        return false;
    }
    if (!Clock::IsVirtual() && !StartProgram("xdg-open", address)) return false;
    OnLinkOpened().Raise(address);
    return true;
}

Event<const std::string&>& Device::OnLinkOpened() {
    static Event<const std::string&> event;
    return event;
}

void Device::SetClipboard(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0) Log::Warning(std::string("no clipboard: ") + SDL_GetError());
}

std::string Device::Clipboard() {
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

// Each call starts a chain of checks of its own, so one call is enough.
void Device::WatchMemory() { CheckMemory(false); }
