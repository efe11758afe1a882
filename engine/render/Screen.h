#pragma once
#include "engine/core/Math.h"
#include "engine/render/Picture.h"

class RenderTexture;

// What the player sees: all cameras in their order, then the interface.
class Screen {
public:
    // In pixels.
    static glm::ivec2 Size();
    static int Width() { return Size().x; }
    static int Height() { return Size().y; }

    // A phase of the frame. On virtual time only frames that were asked for are drawn.
    static void RunFrame();
    static void DrawNextFrames(int count);

    // What was drawn last.
    static Picture Capture();
    static RenderTexture& Target();
};
