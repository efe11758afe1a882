#include "engine/render/pictures/Picture.h"
#include <gtest/gtest.h>

static Picture SamplePicture(int width, int height) {
    Picture picture(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = picture.At(x, y);
            pixel[0] = uint8_t(x * 255 / width);
            pixel[1] = uint8_t(y * 255 / height);
            pixel[2] = 90;
            pixel[3] = 255;
        }
    return picture;
}

TEST(PictureTest, PngKeepsEveryPixelAndItsAlpha) {
    Picture picture = SamplePicture(37, 21);
    picture.At(3, 4)[3] = 17;
    auto back = Picture::Decode(picture.EncodePng());
    ASSERT_TRUE(back);
    EXPECT_EQ(back->width, 37);
    EXPECT_EQ(back->pixels, picture.pixels);
}

TEST(PictureTest, JpegKeepsTheRightSideUp) {
    auto back = Picture::Decode(SamplePicture(64, 64).EncodeJpeg(90));
    ASSERT_TRUE(back);
    EXPECT_LT(back->At(5, 2)[1], 40);
    EXPECT_GT(back->At(5, 61)[1], 215);
}

TEST(PictureTest, HostileFilesGiveNone) {
    std::string png = SamplePicture(50, 50).EncodePng(), jpeg = SamplePicture(50, 50).EncodeJpeg();
    std::string hugePng = png, hugeJpeg = jpeg;
    hugePng[18] = 0x40; // the width's third byte: 16384 more
    size_t frame = hugeJpeg.find("\xff\xc0");
    hugeJpeg[frame + 5] = 0x20;
    for (const std::string& bytes : {std::string(), std::string("GIF89a"), png.substr(0, png.size() / 2),
                                     jpeg.substr(0, jpeg.size() / 2), png.substr(0, 20), hugePng, hugeJpeg})
        EXPECT_FALSE(Picture::Decode(bytes)) << bytes.size();
    for (std::string bytes : {png, jpeg}) // whatever comes out, it must end well
        for (size_t i = 0; i < bytes.size(); i += 101) {
            std::string broken = bytes;
            broken[i] = char(~broken[i]);
            if (auto picture = Picture::Decode(broken)) EXPECT_LE(picture->width, Picture::LargestSide);
        }
}

TEST(PictureTest, ScalingAveragesAndIgnoresClearPixels) {
    Picture picture(4, 2);
    for (int y = 0; y < 2; ++y)
        for (int x = 0; x < 4; ++x) {
            uint8_t* pixel = picture.At(x, y);
            pixel[0] = x < 2 ? 200 : 0;
            pixel[1] = x < 2 ? 0 : 200;
            pixel[3] = x < 2 ? 255 : 0;
        }
    Picture small = picture.Scaled(2, 1);
    EXPECT_EQ(small.At(0, 0)[0], 200);
    EXPECT_EQ(small.At(0, 0)[1], 0);
    EXPECT_NEAR(small.At(0, 0)[3], 219, 1); // a clear neighbour counts for a seventh
    EXPECT_EQ(picture.Scaled(400, 200).At(10, 100)[0], 200);
}
