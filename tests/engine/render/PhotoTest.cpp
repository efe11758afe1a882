#include "engine/render/pictures/Photo.h"
#include "engine/core/Error.h"
#include <gtest/gtest.h>
#include <memory>
#include <turbojpeg.h>

static std::string Jpeg(const std::vector<uint8_t>& pixels, int side, int format, int flags) {
    std::unique_ptr<void, int (*)(tjhandle)> writer(tjInitCompress(), tjDestroy);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    tjCompress2(writer.get(), pixels.data(), side, 0, side, format, &bytes, &size, TJSAMP_444, 95, flags);
    std::string jpeg(reinterpret_cast<char*>(bytes), size);
    tjFree(bytes);
    return jpeg;
}

// Empty when it can be read.
static std::string ComplaintAbout(const std::string& photo) {
    try {
        Photo::Decode(photo, 16);
        return "";
    } catch (const Error& error) {
        return error.what();
    }
}

TEST(PhotoTest, ReadsPrintersColours) {
    std::vector<uint8_t> inks;
    for (int i = 0; i < 16 * 16; ++i) inks.insert(inks.end(), {255, 40, 128, 200}); // 255 is no ink
    Picture photo = Photo::Decode(Jpeg(inks, 16, TJPF_CMYK, 0), 16);
    const int expected[] = {200, 31, 100, 255};
    for (int c = 0; c < 4; ++c) EXPECT_NEAR(photo.At(8, 8)[c], expected[c], 4) << c;
}

TEST(PhotoTest, AFileThatCannotShrinkWhileItIsReadMustBeSmaller) {
    auto outcome = [](std::string jpeg, const char* frame) {
        size_t at = jpeg.find(frame);
        jpeg.replace(at + 5, 4, "\x30\x00\x30\x00", 4); // 12288 x 12288
        return ComplaintAbout(jpeg);
    };
    const std::vector<uint8_t> pixels(16 * 16 * 3, 90);
    const std::string plain = Jpeg(pixels, 16, TJPF_RGB, 0);
    EXPECT_NE(outcome(plain, "\xff\xc0"), "it measures 12288 x 12288");
    std::string progressive = Jpeg(pixels, 16, TJPF_RGB, TJFLAG_PROGRESSIVE);
    EXPECT_EQ(outcome(progressive, "\xff\xc2"), "it measures 12288 x 12288");
    progressive.insert(2, "\xff\x01"); // means nothing, and has no length
    EXPECT_EQ(outcome(progressive, "\xff\xc2"), "it measures 12288 x 12288");
    std::string apart = plain;
    const std::string_view oneColor("\0\x08\x01\x01\0\0\x3f\0", 8); // the others would follow
    apart.replace(apart.find("\xff\xda") + 2, 12, oneColor);
    EXPECT_EQ(outcome(apart, "\xff\xc0"), "it measures 12288 x 12288");
}

TEST(PhotoTest, SixteenBitsMeanTheSameLight) {
    // One gray pixel, 0x8080.
    const std::string_view png("\211PNG\015\012\032\012\000\000\000\015IHDR\000\000\000\001\000\000\000\001"
                               "\020\000\000\000\000j\356G\026"
                               "\000\000\000\013IDATx\234chh\000\000\001\203\001\001\0305\042\025"
                               "\000\000\000\000IEND\256B`\202",
                               68);
    EXPECT_EQ(Photo::Decode(png, 1).pixels, (std::vector<uint8_t>{128, 128, 128, 255}));
}

TEST(PhotoTest, ALongScreenshotShrinksToo) {
    const Picture screenshot(100, 6000);
    for (const std::string& bytes : {screenshot.EncodeJpeg(), screenshot.EncodePng()})
        EXPECT_LT(Photo::Decode(bytes, 100).height, 1000);
}

TEST(PhotoTest, TextsCannotFillTheMemory) {
    auto outcome = [](const std::string& text, int count) {
        std::string png = Picture(1, 1).EncodePng();
        for (int i = 0; i < count; ++i) png.insert(33, text); // behind the header
        return ComplaintAbout(png);
    };
    EXPECT_EQ(outcome(std::string("\0\0\0\0zTXt....", 12), 21), "it holds too many texts");
    EXPECT_EQ(outcome("\x7f\xff\xff\xfftEXt....", 1), "it is cut off");
}

TEST(PhotoTest, LayersCannotTakeForEver) {
    std::string jpeg = Jpeg(std::vector<uint8_t>(16 * 16 * 3, 90), 16, TJPF_RGB, TJFLAG_PROGRESSIVE);
    const size_t last = jpeg.rfind("\xff\xda"), end = jpeg.size() - 2;
    std::string layers;
    for (int i = 0; i < 100; ++i) layers += jpeg.substr(last, end - last);
    EXPECT_EQ(ComplaintAbout(jpeg + layers), "") << "as phones append films";
    jpeg.insert(end, layers);
    EXPECT_EQ(ComplaintAbout(jpeg), "it has too many layers");
}
