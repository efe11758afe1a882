#include "engine/render/pictures/Photo.h"
#include "engine/core/Error.h"
#include <algorithm>
#include <memory>
#include <png.h>
#include <turbojpeg.h>

namespace {

// Most JPEGs shrink while they are decoded; other files must fit into memory whole.
constexpr int64_t MostPixels = 210'000'000, MostPixelsAtOnce = 70'000'000;

void RequireAtMost(int64_t pixels, int64_t width, int64_t height) {
    if (width < 1 || height < 1 || width * height > pixels)
        throw Error("it measures " + std::to_string(width) + " x " + std::to_string(height));
}

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG"); }

// What lies beyond the end reads as 0.
size_t NumberAt(std::string_view bytes, size_t place, size_t length, bool isBigEndian = true) {
    if (place + length > bytes.size()) return 0;
    size_t number = 0;
    for (size_t i = 0; i < length; ++i)
        number = number << 8 | uint8_t(bytes[place + (isBigEndian ? i : length - 1 - i)]);
    return number;
}

// What the first part of these kinds holds after that start.
std::string_view FindPart(std::string_view jpeg, std::string_view kinds, std::string_view start = {}) {
    for (size_t place = 2; place + 4 < jpeg.size() && jpeg[place] == '\xff';
         place += 2 + NumberAt(jpeg, place + 2, 2)) {
        const auto kind = uint8_t(jpeg[place + 1]);
        const std::string_view part = jpeg.substr(place + 4);
        if (kinds.find(char(kind)) != kinds.npos && part.starts_with(start)) return part.substr(start.size());
        // The picture itself follows, or a kind that has no length.
        if (kind < 0xc0 || (kind >= 0xd0 && kind <= 0xda) || kind == 0xff) break;
    }
    return {};
}

// Put together from its whole picture, several times over, unless all its colours are known to come at once.
bool ComesInLayers(std::string_view jpeg) {
    const size_t colors = NumberAt(FindPart(jpeg, "\xc0\xc1"), 5, 1);
    return colors == 0 || NumberAt(FindPart(jpeg, "\xda"), 0, 1) != colors;
}

// Each takes as long as a whole picture, and cameras write about ten. What phones append after the end is
// none.
void RequireFewLayers(std::string_view jpeg) {
    constexpr int Most = 100;
    int layers = 0;
    for (size_t place = 2; (place = jpeg.find('\xff', place)) != jpeg.npos;) {
        const size_t kind = NumberAt(jpeg, place + 1, 1);
        if (kind == 0xd9) return;
        if (kind == 0xda && ++layers > Most) throw Error("it has too many layers");
        const bool hasLength = kind >= 0xc0 && kind != 0xff && (kind < 0xd0 || kind > 0xd8);
        place += hasLength ? 2 + NumberAt(jpeg, place + 2, 2) : kind == 0xff ? 1 : 2;
    }
}

// Printers' colours, as picture editors write them: 255 is no ink.
void FromInks(Picture& photo) {
    for (size_t i = 0; i < photo.pixels.size(); i += 4) {
        for (size_t c = 0; c < 3; ++c)
            photo.pixels[i + c] = uint8_t(photo.pixels[i + c] * photo.pixels[i + 3] / 255);
        photo.pixels[i + 3] = 255;
    }
}

// By how much it may shrink. A long screenshot would take seconds and a gigabyte if only its width counted.
int Excess(int width, int height, int enough) {
    return std::max({1, std::min(width, height) / enough, std::max(width, height) / 4 / enough});
}

// Before the picture there may be texts. Each takes the memory of its length, which may be wrong, and unfolds
// to as much as 8 MB when it is compressed.
void RequireSmallTexts(std::string_view png) {
    int texts = 0;
    for (size_t chunk = 8, length; chunk + 8 < png.size(); chunk += 12 + length) {
        length = NumberAt(png, chunk, 4);
        const std::string_view kind = png.substr(chunk + 4, 4);
        if (kind == "IDAT") return;
        if (length > png.size() - chunk) throw Error("it is cut off");
        if ((kind == "zTXt" || kind == "iTXt") && ++texts > 20) throw Error("it holds too many texts");
    }
}

Picture ReadPngPhoto(std::string_view bytes) {
    RequireSmallTexts(bytes);
    png_image file{.version = PNG_IMAGE_VERSION};
    std::unique_ptr<png_image, void (*)(png_image*)> owner(&file, png_image_free);
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) throw Error(file.message);
    RequireAtMost(MostPixelsAtOnce, file.width, file.height);
    Picture photo(int(file.width), int(file.height));
    file.format = PNG_FORMAT_RGBA;
    file.flags |= PNG_IMAGE_FLAG_16BIT_sRGB; // else those that say nothing of it would be far too light
    if (png_image_finish_read(&file, nullptr, photo.pixels.data(), -photo.width * 4, nullptr)) return photo;
    throw Error(file.message);
}

Picture ReadJpegPhoto(std::string_view bytes, int enough) {
    RequireFewLayers(bytes);
    std::unique_ptr<void, int (*)(tjhandle)> reader(tjInitDecompress(), tjDestroy);
    // Phones write small oddities that do no harm; a missing end does.
    auto check = [&](int failure) {
        std::string reason = failure ? tjGetErrorStr2(reader.get()) : "";
        if (failure &&
            (tjGetErrorCode(reader.get()) == TJERR_FATAL || reason.find("remature end") != reason.npos))
            throw Error(reason);
    };
    auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colors = 0;
    check(tjDecompressHeader3(reader.get(), data, bytes.size(), &width, &height, &sampling, &colors));
    RequireAtMost(ComesInLayers(bytes) ? MostPixelsAtOnce : MostPixels, width, height);
    int divisor = 8;
    while (divisor > Excess(width, height, enough)) divisor /= 2;
    Picture photo((width + divisor - 1) / divisor, (height + divisor - 1) / divisor);
    bool hasInks = colors == TJCS_CMYK || colors == TJCS_YCCK;
    check(tjDecompress2(reader.get(), data, bytes.size(), photo.pixels.data(), photo.width, 0, photo.height,
                        hasInks ? TJPF_CMYK : TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS));
    if (hasInks) FromInks(photo);
    return photo;
}

std::string_view FindExif(std::string_view bytes) {
    using namespace std::string_view_literals;
    if (IsPng(bytes)) {
        for (size_t chunk = 8; chunk + 8 < bytes.size(); chunk += 12 + NumberAt(bytes, chunk, 4))
            if (bytes.substr(chunk + 4, 4) == "eXIf") return bytes.substr(chunk + 8);
        return {};
    }
    return FindPart(bytes, "\xe1", "Exif\0\0"sv);
}

// 1 is upright, up to 8.
size_t ReadOrientation(std::string_view exif) {
    constexpr size_t OrientationTag = 0x112, EntryLength = 12;
    auto number = [&](size_t place, size_t length) {
        return NumberAt(exif, place, length, exif.starts_with("MM"));
    };
    size_t directory = number(4, 4);
    for (size_t i = 0; i < number(directory, 2); ++i)
        if (size_t entry = directory + 2 + i * EntryLength; number(entry, 2) == OrientationTag)
            return number(entry + 8, 2);
    return 1;
}

void Mirror(Picture& picture) {
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width / 2; ++x)
            std::swap_ranges(picture.At(x, y), picture.At(x, y) + 4, picture.At(picture.width - 1 - x, y));
}

Picture Upright(Picture picture, size_t orientation) {
    if (orientation == 2 || orientation == 4 || orientation == 5 || orientation == 7) Mirror(picture);
    if (orientation == 3 || orientation == 4) return Photo::Turned(Photo::Turned(picture, true), true);
    if (orientation >= 5 && orientation <= 8)
        return Photo::Turned(picture, orientation == 6 || orientation == 7);
    return picture;
}

}

void Photo::RequireKind(std::string_view start) {
    if (!IsPng(start) && !start.starts_with("\xff\xd8")) throw Error("it is neither PNG nor JPEG");
}

Picture Photo::Decode(std::string_view bytes, int enough) {
    RequireKind(bytes);
    Picture photo = IsPng(bytes) ? ReadPngPhoto(bytes) : ReadJpegPhoto(bytes, enough);
    int divisor = Excess(photo.width, photo.height, enough);
    return Upright(Shrunk(photo, std::max(1, photo.width / divisor), std::max(1, photo.height / divisor)),
                   ReadOrientation(FindExif(bytes)));
}

Picture Photo::Turned(const Picture& picture, bool clockwise) {
    Picture turned(picture.height, picture.width);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            std::copy_n(picture.At(x, y), 4,
                        clockwise ? turned.At(y, picture.width - 1 - x)
                                  : turned.At(picture.height - 1 - y, x));
    return turned;
}

Picture Photo::Middle(const Picture& picture, int width, int height) {
    Picture part(std::clamp(width, 1, picture.width), std::clamp(height, 1, picture.height));
    int left = (picture.width - part.width) / 2, bottom = (picture.height - part.height) / 2;
    for (int y = 0; y < part.height; ++y)
        std::copy_n(picture.At(left, bottom + y), size_t(part.width) * 4, part.At(0, y));
    return part;
}

Picture Photo::Shrunk(const Picture& picture, int width, int height) {
    auto range = [](int index, int from, int to) {
        int first = int(int64_t(index) * from / to);
        return std::pair(first, std::max(first + 1, int(int64_t(index + 1) * from / to)));
    };
    Picture shrunk(width, height);
    for (int y = 0; y < height; ++y) {
        auto [bottom, top] = range(y, picture.height, height);
        for (int x = 0; x < width; ++x) {
            auto [left, right] = range(x, picture.width, width);
            uint64_t sums[3] = {}, count = uint64_t(top - bottom) * uint64_t(right - left);
            for (int row = bottom; row < top; ++row)
                for (int column = left; column < right; ++column)
                    for (int c = 0; c < 3; ++c) sums[c] += picture.At(column, row)[c];
            for (int c = 0; c < 3; ++c) shrunk.At(x, y)[c] = uint8_t(sums[c] / count);
            shrunk.At(x, y)[3] = 255;
        }
    }
    return shrunk;
}
