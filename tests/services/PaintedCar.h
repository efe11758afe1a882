#pragma once
#include "engine/render/pictures/Picture.h"
#include <algorithm>
#include <array>

// A block with a window, on a road under a blue sky.
inline Picture PaintCar(int width, int height, std::array<uint8_t, 4> paint = {190, 30, 35, 255}) {
    Picture picture(width, height);
    auto fill = [&](int left, int bottom, int right, int top, std::array<uint8_t, 4> color) { // per cent
        int first = width * left / 100, last = width * right / 100, row = height * bottom / 100;
        for (int x = first; x < last; ++x) std::ranges::copy(color, picture.At(x, row));
        for (int y = row + 1; y < height * top / 100; ++y)
            std::copy_n(picture.At(first, row), (last - first) * 4, picture.At(first, y));
    };
    fill(0, 0, 100, 60, {90, 90, 95, 255});
    fill(0, 60, 100, 100, {120, 180, 250, 255});
    fill(20, 38, 80, 62, paint);
    fill(35, 53, 65, 60, {35, 45, 60, 255});
    return picture;
}
