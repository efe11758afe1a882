#pragma once

// The start is measured in a process of its own, in which nothing is loaded yet.
namespace FirstPicture {

inline constexpr const char* Option = "--first-picture";
// What that process does.
[[noreturn]] void DrawAndExit();

}
