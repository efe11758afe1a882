#include "engine/animation/Clip.h"
#include <algorithm>

REGISTER_ASSET(Clip);

std::string_view Clip::Id() const { return std::string_view(name).substr(name.find_last_of("/#") + 1); }

float Clip::Length() const {
    if (length > 0) return length;
    float end = 0;
    for (const Move& entry : move) {
        end = std::max(end, entry.keys.EndTime());
        if (!entry.colors.colors.empty()) end = std::max(end, entry.colors.colors.back().time);
    }
    for (const Call& entry : call) end = std::max(end, entry.at);
    return end;
}
