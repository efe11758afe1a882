#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "services/StandIns.h"
#include "services/Switches.h"
#include "services/backend/Values.h"
#include "tests/EngineTest.h"
#include "tests/services/PaintedCar.h"

namespace {

class DeviceCameraTest : public EngineTest {
protected:
    ~DeviceCameraTest() override { Loop::Quit(); }

    void Open() {
        services.camera.Start("rear", [] {});
        Frames(4);
    }
    Picture Shoot() {
        Picture photo;
        services.camera.TakePhoto([&](std::optional<Picture> taken) { photo = taken.value_or(Picture()); });
        Frames(8);
        return photo;
    }
    Json Recognise(const Picture& photo) {
        const Json answer = services.web.recognition.Recognise(photo.EncodeJpeg(), 1, 1).value();
        return answer["matches"][0];
    }
    bool SeesStreet() { return Object::FindAnywhere("Street"); }
    static void Put(const std::string& name, const std::string& bytes) {
        Files::Write(name, bytes, Folders::Home() / "photos");
    }
    // As a phone that is held upright saves it: on its side, with a note.
    static std::string WithTurnNote(const Picture& upright) {
        using namespace std::string_literals;
        return Photo::Turned(upright, false)
            .EncodeJpeg()
            .insert(2, "\xff\xe1\0\x1e"
                       "Exif\0\0II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0\x06\0\0\0"s);
    }

    StandIns services;
};

TEST_F(DeviceCameraTest, TheCameraSeesOneCarAfterAnother) {
    EXPECT_TRUE(Shoot().IsEmpty()) << "the camera did not run yet";
    Open();
    Picture photo = Shoot();
    EXPECT_EQ(std::pair(photo.width, photo.height), std::pair(720, 1280));
    Json first = Recognise(photo);
    services.camera.SetZoom(2);
    Frames(1);
    Picture closer = Shoot();
    EXPECT_NE(closer.pixels, photo.pixels);
    EXPECT_EQ(Recognise(Photo::Shrunk(closer, 405, 720)), first);
    Pass(6);
    EXPECT_NE(Recognise(Shoot())["plate"], first["plate"]);
}

TEST_F(DeviceCameraTest, OwnPhotosComeFirstOnceADayAndWhatIsUnreadableIsPassedOver) {
    std::string whole = PaintCar(800, 600).EncodeJpeg();
    Put("a dot.png", Picture(1, 1).EncodePng());
    Put("b cut.jpg", whole.substr(0, whole.size() / 2));
    Put("c words.jpg", "no picture");
    Put("d large.jpg", PaintCar(8000, 6000).EncodeJpeg());
    Put("e turned.JPG", WithTurnNote(PaintCar(600, 1200)));
    Put("f", PaintCar(300, 500).EncodePng());
    int lines = 0;
    Log::OnMessage().Add(&services.camera, [&](auto& line) { lines += line.text.ends_with("too small"); });
    Open();
    for (int photo = 0; photo < 3; ++photo) {
        ASSERT_FALSE(SeesStreet());
        Picture shot = Shoot();
        EXPECT_EQ(TextOf(Recognise(shot), "color"), "red") << photo;
        EXPECT_GT(shot.At(20, 850)[2], 200) << "the sky is above " << photo;
        EXPECT_LT(shot.At(700, 430)[2], 120) << "the road is below " << photo;
    }
    EXPECT_TRUE(SeesStreet());
    EXPECT_EQ(lines, 1);
    Switches::Run("clock 1440");
    Open();
    EXPECT_FALSE(SeesStreet());
}

TEST_F(DeviceCameraTest, AnOwnPhotoTellsItsColourUnlessThereIsNothingInIt) {
    const std::pair<std::array<uint8_t, 4>, const char*> paints[] = {
        {{110, 15, 25, 255}, "red"},   {{30, 70, 170, 255}, "blue"},    {{240, 240, 238, 255}, "white"},
        {{20, 20, 24, 255}, "black"},  {{250, 215, 40, 255}, "yellow"}, {{130, 60, 200, 255}, "violet"},
        {{40, 130, 60, 255}, "green"}, {{250, 125, 30, 255}, "orange"}};
    for (auto& [paint, name] : paints) EXPECT_EQ(TextOf(Recognise(PaintCar(360, 640, paint)), "color"), name);
    EXPECT_TRUE(Recognise(Picture(360, 640)).IsNull());
}

TEST_F(DeviceCameraTest, RarerTypesComeLessOftenButAllCome) {
    SeededRandom random(1);
    std::map<std::string, int> seen;
    for (int i = 0; i < 500000; ++i) ++seen[TextOf(SeenCar::DrawType(services.content, random), "unicar")];
    auto rarity = [&](auto& type) { return Whole(*services.content.FindUnicar(type), "Rarity"); };
    EXPECT_EQ(seen.size(), services.content.unicars["data"].Size());
    for (auto& [type, count] : seen)
        for (auto& [other, otherCount] : seen)
            if (rarity(type) < rarity(other)) EXPECT_GT(count, otherCount) << type << " " << other;
}

}
