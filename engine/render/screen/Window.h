#pragma once
#include "engine/core/Event.h"
#include <glm/vec2.hpp>

union SDL_Event;

// The game's one window, or a picture without one where there is no screen.
class Window {
public:
    // Raises an error when there is no screen to show it on.
    static void Open();
    // Draws into memory only. The size is that of the picture. Ctrl+C ends the program at once, or else
    // closes the window for one that asks WasClosed().
    static void OpenOffscreen(glm::ivec2 size = {750, 1334}, bool asksWasClosed = false);
    static void Close();

    // In pixels; what a typical phone has while nothing is open.
    static glm::ivec2 Size();
    // While it is minimised or hidden, nothing needs to be drawn.
    static bool IsVisible();
    // Neither minimised nor left for another window.
    static bool IsAttended();
    static bool IsSoftware();
    // The longest side of a picture that the device can draw into, in pixels.
    static int LargestTexture();
    static bool WasClosed();

    // A phase of the frame: takes what the system has to tell.
    static void RunEvents();
    static Event<const SDL_Event&>& OnEvent();

    // For drawing. Without an open window, it is done offscreen.
    static void NeedContext();
    // All that is on the graphics chip is gone, and is sent anew.
    static void ReplaceContext();
    static void Show(const class RenderTexture& picture);
};
