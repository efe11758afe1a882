#include "tools/player/WindowSteps.h"
#include "engine/core/Error.h"
#include "engine/render/screen/Window.h"
#include <SDL.h>
#include <charconv>
#include <map>

glm::ivec2 WindowSteps::ParseSize(const std::string& text) {
    glm::ivec2 size(0);
    const char* end = text.data() + text.size();
    auto width = std::from_chars(text.data(), end, size.x);
    if (width.ptr == end || *width.ptr != 'x' || std::from_chars(width.ptr + 1, end, size.y).ptr != end ||
        size.x < 1 || size.y < 1)
        throw Error("a size looks like 750x1334");
    return size;
}

void WindowSteps::Change(const std::string& change) {
    static const std::map<std::string, SDL_WindowEventID> events = {{"unfocus", SDL_WINDOWEVENT_FOCUS_LOST},
                                                                    {"focus", SDL_WINDOWEVENT_FOCUS_GAINED},
                                                                    {"hide", SDL_WINDOWEVENT_MINIMIZED},
                                                                    {"show", SDL_WINDOWEVENT_RESTORED}};
    if (auto known = events.find(change); known != events.end()) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(known->second)}};
        SDL_PushEvent(&event);
    } else {
        Window::OpenOffscreen(ParseSize(change));
    }
}
