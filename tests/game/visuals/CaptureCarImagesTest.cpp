#include "game/visuals/stages/CaptureCarImages.h"
#include "engine/files/Files.h"
#include "tests/Pictures.h"
#include "tests/game/visuals/CarsTest.h"
#include <algorithm>

class CaptureCarImagesTest : public CarsTest {
protected:
    // Waits for it; none when there was no answer.
    AssetPtr<Texture> PictureOf(const BaseCarData& car) {
        AssetPtr<Texture> image;
        CaptureCarImages::GetCarTexture(car, [&](auto& texture) { image = texture; });
        wasThere = bool(image);
        Frames(2);
        return image;
    }
    static CarData Owned(const std::string& id, const std::string& type) {
        CarData car = Record();
        car.SetGsID(id);
        car.UniqueCarKey = type;
        return car;
    }
    bool wasThere = false;
};

TEST_F(CaptureCarImagesTest, IsTakenOnceAndFoundAgainAtTheNextStart) {
    CarData car = Owned("c1", "pebble");
    auto first = PictureOf(car);
    ASSERT_TRUE(first);
    EXPECT_FALSE(wasThere);
    EXPECT_EQ(PictureOf(car), first);
    EXPECT_EQ(Files::List("cars", "*"), std::vector<std::string>{"cars/c1_pebble_0.png"});
    Picture picture = first->Read();
    EXPECT_EQ(picture.At(0, 511)[3], 0) << "what is around the car stays transparent";
    EXPECT_EQ(picture.At(256, 200)[3], 255);

    Hub().mvCarhandler->captureCarImages->ClearCarImagesList();
    auto again = PictureOf(car);
    EXPECT_TRUE(wasThere) << "the file is read inside the call";
    EXPECT_EQ(again->Read().pixels, picture.pixels);
}

TEST_F(CaptureCarImagesTest, IsTakenAnewAfterAnEditOrWhenTheFileIsBroken) {
    CarData car = Owned("c/../../1", "pebble");
    PictureOf(car);
    EXPECT_EQ(Files::List("cars", "*"), std::vector<std::string>{"cars/c_.._.._1_pebble_0.png"});
    ++car.iteration;
    PictureOf(car);
    EXPECT_FALSE(wasThere);
    EXPECT_EQ(Files::List("cars", "*").size(), 2u);

    Files::Write("cars/c_.._.._1_pebble_1.png", "broken");
    Hub().mvCarhandler->captureCarImages->ClearCarImagesList();
    auto image = PictureOf(car);
    EXPECT_FALSE(wasThere);
    EXPECT_EQ(image->Width(), 512);

    CaptureCarImages::ResetAllSavedImages();
    EXPECT_FALSE(image);
    EXPECT_TRUE(Files::List("cars", "*").empty());
}

TEST_F(CaptureCarImagesTest, IsDeletedWhenNobodyHasWantedItForTwoWeeks) {
    CarData car = Owned("c1", "pebble");
    PictureOf(car);
    PictureOf(Owned("c2", "pebble"));
    for (int week = 1; week <= 3; ++week) {
        Clock::UseVirtualTime(Clock::UtcEpoch() + 7 * 24 * 3600000);
        Assets::Load<Template>("shell/cars")->Instantiate(); // the next start
        Frames(1);
        PictureOf(car);
        EXPECT_TRUE(wasThere) << week;
    }
    EXPECT_EQ(Files::List("cars", "*"), std::vector<std::string>{"cars/c1_pebble_0.png"});
}

TEST_F(CaptureCarImagesTest, ShowsEveryCarWhole) {
    for (auto& unicar : Hub().mvUnicarManager->UnicarList()) {
        CarData car = Owned(unicar->Uni_key, unicar->Uni_key);
        car.color = "2C79E6";
        car.accessories = {"roof_rack01", "bumper_bar01", "spoiler03", "antenna_flag01"};
        auto image = PictureOf(car);
        ASSERT_TRUE(image);
        Picture picture = image->Read();
        int margin = 512, filled = 0, shaded = 0;
        for (int y = 0; y < 512; ++y)
            for (int x = 0; x < 512; ++x) {
                int cover = picture.At(x, y)[3];
                if (cover < 24) continue; // where the shadow fades out
                ++(cover == 255 ? filled : shaded);
                margin = std::min({margin, x, y, 511 - x, 511 - y});
            }
        EXPECT_GT(margin, 2) << unicar->Uni_key << " is cut off";
        EXPECT_GT(filled + shaded, 512 * 512 / 6) << unicar->Uni_key;
        EXPECT_GT(shaded, filled / 15) << unicar->Uni_key << " has no shadow";
        SavePicture("portrait_" + unicar->Uni_key, picture);
    }
}
