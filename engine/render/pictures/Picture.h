#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Pixels in memory: red, green, blue and alpha, a byte each. Row 0 is the bottom. Any thread.
class Picture {
public:
    static constexpr int LargestSide = 4096;

    Picture() = default;
    // Transparent.
    Picture(int width, int height)
        : width(width), height(height), pixels(size_t(width) * size_t(height) * 4) {}

    // PNG or JPEG. None, with a line in the log, when it is neither, cut short or larger than the largest
    // side.
    static std::optional<Picture> Decode(std::string_view bytes);
    // The size of a PNG, and no pixels. An error tells why it cannot be read.
    static Picture Outline(std::string_view png);
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 50) const;

    // Smoothly, to another size.
    Picture Scaled(int newWidth, int newHeight) const;

    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
    const uint8_t* At(int x, int y) const { return const_cast<Picture*>(this)->At(x, y); }
    bool IsEmpty() const { return pixels.empty(); }

    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};
