#pragma once
#include "engine/core/math/Math.h"

// How large screen and canvases are. Lengths are units of the message canvas; the game is drawn for 750 x
// 1334.
namespace MVscreenresolutionHelper {

inline constexpr float CanvasWidth = 750, CanvasHeight = 1334;
float LocalScreenWidth();
float LocalScreenHeight();
// Pixels for each unit.
float CanvasScale();

// Height by width, in pixels.
float RawAspectRatio();
bool IsTabletMode();
float TabletOffset();
// Below 1 on screens wider than the one drawn for.
float AspectRatioOfsettFromCanvas();

// In pixels: what is so many units large, and the 750 x 1334 that a stage behind a popup fills.
glm::ivec2 ToPixels(Vec2 units);
glm::ivec2 StageSize();

}
