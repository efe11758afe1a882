#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Picture.h"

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
    // Draws what lies behind a cover, unseen: the first picture of something new takes the graphics chip
    // long.
    static void Rehearse();

    // Draws the present frame once more, so many times larger, as far as the device can.
    static Picture Capture(int scale = 1, bool isSmooth = true);

    // For drawing.
    static RenderTexture& Target();
    static float Scale();
};
