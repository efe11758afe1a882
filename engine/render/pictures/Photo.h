#pragma once
#include "engine/render/pictures/Picture.h"

// What pictures from cameras need. They are large, and hide nothing behind them. Any thread.
namespace Photo {

// PNG or JPEG of a phone's size, upright by its EXIF note, and made smaller as far as its shorter side keeps
// that many pixels, or its longer one four times as many. An error tells why it cannot be read.
Picture Decode(std::string_view bytes, int enough);
// Four bytes tell whether a file is either. An error when it is not.
void RequireKind(std::string_view start);

// By a quarter.
Picture Turned(const Picture& picture, bool clockwise);
// The part of that size in the middle.
Picture Middle(const Picture& picture, int width, int height);
// Each pixel is the mean of those that it stands for. Coarser than Picture::Scaled, and much faster.
Picture Shrunk(const Picture& picture, int width, int height);

}
