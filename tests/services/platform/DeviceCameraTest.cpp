#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "engine/render/screen/Window.h"
#include "services/StandIns.h"
#include "services/Switches.h"
#include "services/backend/Values.h"
#include "services/street/PaintNetwork.h"
#include "services/street/PhotoFrame.h"
#include "tests/EngineTest.h"
#include "tests/services/PaintedCar.h"
#include <algorithm>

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
    // Of what need not look like a car.
    std::string PaintOf(const Picture& photo) {
        return PaintNetwork(services.content.ReadPaints()).FindPaint(Photo::Decode(photo.EncodeJpeg(), 360));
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

TEST_F(DeviceCameraTest, HalfACarAtTheEdgeOfThePictureIsStillSeen) {
    Open();
    services.camera.Park({"haulo", "blue", "AB 12345"});
    for (auto [place, isSeen] : {std::pair(3.5f, true), {20.0f, false}}) {
        Object::FindAnywhere("Lane")->transform.SetLocalPosition({0, 0, place});
        EXPECT_EQ(Recognise(Shoot())["plate"] == "AB 12345", isSeen) << place;
    }
}

TEST_F(DeviceCameraTest, OwnPhotosAreWholeInEveryWindowShape) {
    const std::array<uint8_t, 4> marks[] = {
        {255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {255, 255, 0, 255}};
    auto isSeen = [](const Picture& picture, glm::ivec2 window, const std::array<uint8_t, 4>& mark) {
        float scale =
            std::max(float(window.x) / float(picture.width), float(window.y) / float(picture.height));
        Picture shown = Photo::Middle(picture, int(float(window.x) / scale), int(float(window.y) / scale));
        for (size_t i = 0; i < shown.pixels.size(); i += 4)
            if (std::equal(mark.begin(), mark.end(), &shown.pixels[i],
                           [](int a, int b) { return std::abs(a - b) < 60; }))
                return true;
        return false;
    };
    for (glm::ivec2 size : {glm::ivec2(600, 800), {800, 600}, {450, 1000}}) {
        Picture photo(size.x, size.y);
        std::ranges::fill(photo.pixels, uint8_t(255));
        for (int corner = 0; corner < 4; ++corner)
            for (int y = 0; y < 20; ++y)
                for (int x = 0; x < 20; ++x)
                    std::ranges::copy(marks[corner], photo.At(corner % 2 ? size.x - 1 - x : x,
                                                              corner / 2 ? size.y - 1 - y : y));
        for (glm::ivec2 window : {glm::ivec2(750, 1334), {750, 1624}, {1536, 2048}, {1920, 1080}}) {
            Put("photo.png", photo.EncodePng()); // a new one each time
            Window::OpenOffscreen(window);
            Open();
            Picture shot = Shoot();
            for (auto& mark : marks)
                EXPECT_TRUE(isSeen(shot, window, mark))
                    << size.x << " x " << size.y << " in " << window.x << " x " << window.y;
            services.camera.SetZoom(2);
            EXPECT_FALSE(isSeen(Shoot(), window, marks[0])) << "the camera sees its middle";
            services.camera.SetZoom(1);
            services.camera.Stop();
        }
    }
}

TEST_F(DeviceCameraTest, OwnPhotosComeFirstOnceADayAndWhatIsUnreadableIsPassedOver) {
    std::string whole = PaintCar(800, 600).EncodeJpeg();
    Put("a dot.png", Picture(1, 1).EncodePng());
    Put("b cut.jpg", whole.substr(0, whole.size() / 2));
    Put("c video.jpg", "no picture");
    std::filesystem::resize_file(Folders::Home() / "photos/c video.jpg", 300 << 20);
    Put("d large.jpg", PaintCar(8000, 6000).EncodeJpeg());
    Put("e turned.JPG", WithTurnNote(PaintCar(600, 1200)));
    Put("from my phone/1", PaintCar(300, 500).EncodePng());
    int small = 0, strange = 0;
    Log::OnMessage().Add(&services.camera, [&](auto& line) {
        small += line.text.ends_with("too small");
        strange += line.text.ends_with("neither PNG nor JPEG"); // told before all of it is read
    });
    Open();
    for (int photo = 0; photo < 3; ++photo) {
        ASSERT_FALSE(SeesStreet());
        Picture shot = Shoot();
        EXPECT_EQ(Shoot().pixels, shot.pixels) << "nobody was told what is in it";
        EXPECT_EQ(PaintOf(shot), "red") << photo;
        services.web.recognition.NoteAnswer();
        Frames(8);
        EXPECT_GT(shot.At(60, 850)[2], 200) << "the sky is above " << photo;
        EXPECT_LT(shot.At(660, 430)[2], 120) << "the road is below " << photo;
    }
    EXPECT_TRUE(SeesStreet());
    EXPECT_EQ(std::pair(small, strange), std::pair(1, 1));
    Switches::Run("clock 1440");
    Open();
    EXPECT_FALSE(SeesStreet());
}

TEST_F(DeviceCameraTest, AnAlbumOfOtherFilesLeavesRoomInTheLog) {
    for (int i = 0; i < 50; ++i) Put(std::to_string(i) + ".heic", "no picture");
    std::vector<std::string> lines;
    Log::OnMessage().Add(&services.camera, [&](auto& line) { lines.push_back(line.text); });
    Open();
    EXPECT_TRUE(SeesStreet());
    ASSERT_EQ(lines.size(), 11u);
    EXPECT_EQ(lines.back(), "50 photos are passed over in all");
}

TEST_F(DeviceCameraTest, TheNextDayGoesOnWithThePhotosThatWereNotShot) {
    for (auto& [name, paint] : {std::pair<const char*, std::array<uint8_t, 4>>("a.png", {110, 15, 25, 255}),
                                {"b.png", {30, 70, 170, 255}}})
        Put(name, PaintCar(360, 640, paint).EncodePng());
    // As former versions left it.
    Files::Write("shot_photos.json", R"({"day":20650,"photos":["1 2"]})", Folders::Home() / "backend");
    for (const char* paint : {"red", "blue", "red"}) {
        Open();
        EXPECT_EQ(PaintOf(Shoot()), paint);
        services.web.recognition.NoteAnswer();
        Frames(8);
        Switches::Run("clock 1440");
    }
}

TEST_F(DeviceCameraTest, AnOwnPhotoTellsItsColourUnlessThereIsNothingInIt) {
    const std::pair<std::array<uint8_t, 4>, const char*> paints[] = {
        {{110, 15, 25, 255}, "red"},   {{30, 70, 170, 255}, "blue"},    {{240, 240, 238, 255}, "white"},
        {{20, 20, 24, 255}, "black"},  {{250, 215, 40, 255}, "yellow"}, {{130, 60, 200, 255}, "violet"},
        {{40, 130, 60, 255}, "green"}, {{250, 125, 30, 255}, "orange"}};
    for (auto& [paint, name] : paints) EXPECT_EQ(PaintOf(PaintCar(360, 640, paint)), name);
    for (const Picture& photo : {Picture(360, 640), PaintCar(360, 640)})
        EXPECT_TRUE(Recognise(photo).IsNull()) << "there is no car";

    const std::pair<const char*, const char*> inTheStreet[] = {
        {"black", "black"},   {"gray", "grey"},     {"silver", "silver"}, {"white", "white"},
        {"red", "red"},       {"orange", "orange"}, {"brown", "brown"},   {"gold", "golden"},
        {"yellow", "yellow"}, {"green", "green"},   {"blue", "blue"},     {"purple", "violet"}};
    Open();
    for (const char* type : {"pebble", "haulo", "overland"})
        for (auto [paint, name] : inTheStreet) {
            services.camera.Park({type, paint, ""});
            Pass(1);
            Picture photo = Shoot();
            EXPECT_EQ(TextOf(Recognise(Photo::Middle(photo, 640, 860)), "color"), name) << type;
        }
}

TEST_F(DeviceCameraTest, PhotosOfRealisticCarsTellTheirPaintAndKind) {
    const std::filesystem::path folder = Folders::BuiltIn().parent_path() / "tests/services/platform";
    const Picture sheet = Photo::Decode(Files::ReadBytes("painted_cars.jpg", folder).value(), 360);
    const char* paints[] = {"black", "grey",   "silver", "white", "red",  "orange",
                            "brown", "golden", "yellow", "green", "blue", "violet"};
    const int width = sheet.width / 4, height = sheet.height / 3;
    for (int place = 0; place < 12; ++place) {
        Picture photo(width, height);
        for (int y = 0; y < height; ++y)
            std::copy_n(sheet.At(place % 4 * width, (2 - place / 4) * height + y), width * 4, photo.At(0, y));
        EXPECT_EQ(TextOf(Recognise(photo), "color"), paints[place]);
        if (place != 1 && place != 11) continue; // vans, as the camera frames them
        const glm::ivec2 frame(DeviceCamera::ShortSide, DeviceCamera::LongSide);
        EXPECT_EQ(TextOf(Recognise(PhotoFrame::Around(photo, frame, frame)), "model"), "Box") << place;
    }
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
