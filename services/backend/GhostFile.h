#pragma once
#include <optional>
#include <string_view>

// What the backend has to know of a recorded run.
struct GhostFile {
    float endTime = 0; // seconds

    // None when the bytes are not a whole recording.
    static std::optional<GhostFile> Read(std::string_view bytes);
};
