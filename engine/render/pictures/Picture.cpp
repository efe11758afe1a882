#include "engine/render/pictures/Picture.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/math/Math.h"
#include <algorithm>
#include <cmath>
#include <memory>
#include <png.h>
#include <turbojpeg.h>

namespace {

void CheckSize(int64_t width, int64_t height) {
    if (width < 1 || height < 1 || width > Picture::LargestSide || height > Picture::LargestSide)
        throw Error("it measures " + std::to_string(width) + " x " + std::to_string(height));
}

Picture DecodePng(std::string_view bytes) {
    png_image image{.version = PNG_IMAGE_VERSION};
    std::unique_ptr<png_image, void (*)(png_image*)> owner(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) throw Error(image.message);
    CheckSize(image.width, image.height);
    image.format = PNG_FORMAT_RGBA;
    Picture picture(int(image.width), int(image.height));
    int bottomUp = -picture.width * 4;
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), bottomUp, nullptr))
        throw Error(image.message);
    return picture;
}

using Coder = std::unique_ptr<void, int (*)(tjhandle)>;

Picture DecodeJpeg(std::string_view bytes) {
    Coder coder(tjInitDecompress(), tjDestroy);
    auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colors = 0;
    if (tjDecompressHeader3(coder.get(), data, bytes.size(), &width, &height, &sampling, &colors))
        throw Error(tjGetErrorStr2(coder.get()));
    CheckSize(width, height);
    Picture picture(width, height);
    if (tjDecompress2(coder.get(), data, bytes.size(), picture.pixels.data(), width, 0, height, TJPF_RGBA,
                      TJFLAG_BOTTOMUP | TJFLAG_STOPONWARNING))
        throw Error(tjGetErrorStr2(coder.get()));
    return picture;
}

}

std::optional<Picture> Picture::Decode(std::string_view bytes) {
    try {
        if (bytes.starts_with("\x89PNG")) return DecodePng(bytes);
        if (bytes.starts_with("\xff\xd8")) return DecodeJpeg(bytes);
        throw Error("it is neither PNG nor JPEG");
    } catch (const std::exception& error) {
        Log::Warning(std::string("a picture cannot be read: ") + error.what());
        return std::nullopt;
    }
}

Picture Picture::Outline(std::string_view png) {
    png_image image{.version = PNG_IMAGE_VERSION};
    std::unique_ptr<png_image, void (*)(png_image*)> owner(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, png.data(), png.size())) throw Error(image.message);
    CheckSize(image.width, image.height);
    Picture outline;
    outline.width = int(image.width);
    outline.height = int(image.height);
    return outline;
}

std::string Picture::EncodePng() const {
    png_image image{.version = PNG_IMAGE_VERSION,
                    .width = png_uint_32(width),
                    .height = png_uint_32(height),
                    .format = PNG_FORMAT_RGBA,
                    .flags = PNG_IMAGE_FLAG_FAST};
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = bytes.size();
    if (IsEmpty() ||
        !png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), -width * 4, nullptr))
        throw Error(std::string("a picture cannot be written: ") + image.message);
    bytes.resize(size);
    return bytes;
}

std::string Picture::EncodeJpeg(int quality) const {
    Coder coder(tjInitCompress(), tjDestroy);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    int failure = tjCompress2(coder.get(), pixels.data(), width, 0, height, TJPF_RGBA, &data, &size,
                              TJSAMP_420, quality, TJFLAG_BOTTOMUP);
    std::unique_ptr<unsigned char, void (*)(unsigned char*)> owner(data, tjFree);
    if (failure) throw Error(std::string("a picture cannot be written: ") + tjGetErrorStr2(coder.get()));
    return std::string(reinterpret_cast<char*>(data), size);
}

// Changes the width, and turns rows into columns: done twice it changes both sides.
static std::vector<Vec4> Resample(const std::vector<Vec4>& from, int width, int height, int newWidth) {
    std::vector<Vec4> to(size_t(newWidth) * size_t(height));
    float step = float(width) / float(newWidth), reach = std::max(step, 1.0f);
    for (int x = 0; x < newWidth; ++x) {
        float center = (float(x) + 0.5f) * step - 0.5f;
        int first = std::max(0, int(std::ceil(center - reach)));
        int last = std::min(width - 1, int(std::floor(center + reach)));
        for (int y = 0; y < height; ++y) {
            Vec4 sum(0);
            float weights = 0;
            for (int i = first; i <= last; ++i) {
                float weight = std::max(1e-6f, 1 - std::abs(float(i) - center) / reach);
                sum += from[size_t(y) * size_t(width) + size_t(i)] * weight;
                weights += weight;
            }
            to[size_t(x) * size_t(height) + size_t(y)] = sum / weights;
        }
    }
    return to;
}

Picture Picture::Scaled(int newWidth, int newHeight) const {
    std::vector<Vec4> colors(pixels.size() / 4); // multiplied by alpha, so that clear pixels leave no trace
    for (size_t i = 0; i < colors.size(); ++i) {
        const uint8_t* pixel = &pixels[i * 4];
        colors[i] = Vec4(Vec3(pixel[0], pixel[1], pixel[2]) * (float(pixel[3]) / 255), pixel[3]);
    }
    colors = Resample(colors, width, height, newWidth);
    colors = Resample(colors, height, newWidth, newHeight);
    Picture scaled(newWidth, newHeight);
    for (size_t i = 0; i < colors.size(); ++i) {
        const Vec4& color = colors[i];
        Vec4 pixel(Vec3(color) * (color.w > 0 ? 255 / color.w : 0), color.w);
        for (int c = 0; c < 4; ++c)
            scaled.pixels[i * 4 + size_t(c)] = uint8_t(std::min(pixel[c] + 0.5f, 255.0f));
    }
    return scaled;
}
