#pragma once
#include "engine/core/Event.h"
#include <string>

// What the game knows of the machine and asks of its system.
namespace Device {

struct Description {
    std::string model, name, operatingSystem, platform, cpu;
    int cpuCount = 0, cpuMegahertz = 0, memoryMegabytes = 0;
    std::string gpu;      // known once something can be drawn
    int gpuMegabytes = 0; // OpenGL ES doesn't tell
};
// Read once; tests may change it.
Description& Info();

// The same on every start. It is kept apart from the game's data files.
std::string UniqueId();
// The system's language as two letters, "en" when it tells none.
std::string Language();

enum class Network { None, Carrier, Local };
Network Reachability();
// Fixes what is reported: for tests, and while all services are played inside the game.
void SetReachability(Network network);

// Only http, https and mailto; false when nothing was opened. On virtual time no program is started.
bool OpenLink(const std::string& address);
Event<const std::string&>& OnLinkOpened();

void SetClipboard(const std::string& text);
std::string Clipboard();

// From now on the window gets the low-memory event whenever the system runs short.
void WatchMemory();

}
