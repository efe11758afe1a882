#include "services/backend/rules/Scanner.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Files.h"
#include "engine/files/Records.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVXPHandler.h"
#include "game/scanner/MVCamera.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/scanner/screen/Viewfinder.h"
#include "game/ui/MVMessage.h"
#include "services/Switches.h"
#include "tests/game/garage/profile/ShownCarTest.h"
#include "tests/services/PaintedCar.h"
#include <algorithm>

namespace {

class ScannerTest : public ShownCarTest {
protected:
    void Enter() {
        Open(SCENES::MVCamera);
        Pass(1);
        Switches::Run("park haulo white");
    }
    void Charge(double charges) {
        services.backend.Change([&](Call& call) { Scanner::SetCharge(call, charges); });
        Backend().progression->GetScannerSlots();
        Pass(0.5);
    }
    static bool IsRevealed() { return ShowACar::GetShowScannedCar().IsShowningACar(); }
    static float Fill(const std::string& name) { return Seen(name).Get<Image>()->Amount(); }
    static int Logged(const std::string& words) {
        return int(
            std::ranges::count_if(MVDebug::instance->debugStringsCollection.debugStrings,
                                  [&](auto& line) { return line.text.find(words) != line.text.npos; }));
    }
};

TEST_F(ScannerTest, TheCarSeenIsTheCarGotHoweverTheDeviceIsHeld) {
    Enter();
    for (auto [tilt, type, color] : {std::tuple("Portrait", "gramps", "purple"),
                                     {"LandscapeLeft", "zenithra", "silver"},
                                     {"LandscapeRight", "blazewell", "gold"}}) {
        Switches::Run(std::string("tilt ") + tilt);
        Switches::Run(std::string("park ") + type + " " + color);
        Pass(0.5);
        Switches::Run("tilt FaceUp");
        Pass(0.1);
        double shot = Clock::Time();
        MVCamera::instance->Bttn_TakePicture();
        MVCamera::instance->Bttn_TakePicture();
        ASSERT_TRUE(WaitUntil(IsRevealed));
        EXPECT_GT(Clock::Time() - shot, 2) << "it searches for a while";
        EXPECT_LT(Clock::Time() - shot, 1.5 + 1.1 + 5 / 60.0 + 0.3);
        Car& car = *MVCarHandler::playerCarlist.back();
        EXPECT_EQ(car.carData->UniqueCarKey, type);
        EXPECT_EQ(
            Culture::Invariant().ToLower(MVManagers::instance->colorHandler->GetCarColor(car).colorName),
            color);
        Pass(2);
        ShowACar::GetShowScannedCar().EndShowCar();
        ASSERT_TRUE(WaitUntil([] { return !MVCamera::instance->IsScanning(); }));
        while (MVMessage::IsShowingMessage()) MVMessage::instance->HideMessageBackBttn(), Pass(1);
    }
    EXPECT_EQ(int(Player().scannerSlots.current), 1);
    EXPECT_EQ(Logged("Image store service"), 0);
    EXPECT_EQ(Logged(services.web.ApiKey()), 0);
}

TEST_F(ScannerTest, AFailureTellsWhyAndCostsNoCharge) {
    Switches::Run("debug on");
    Enter();
    const std::pair<const char*, const char*> failures[] = {
        {"web Recognition vehicles 0", "no_plate_found"},  {"web Recognition silent", "scanner_error"},
        {"web Recognition broken", "scanner_error"},       {"web Recognition status 500", "scanner_error"},
        {"refuse CarAlreadyAdded", "car_already_scanned"}, {"camera missing", "scanner_error"}};
    for (auto [fault, text] : failures) {
        SCOPED_TRACE(fault);
        Switches::Run("web Recognition well");
        Switches::Run("park pebble red");
        Switches::Run(fault);
        Tap("Shoot", 0.2);
        ASSERT_TRUE(WaitUntil([] { return IsSeen("ErrorText"); }, 11));
        EXPECT_EQ(Words("ErrorText"), Localized(text));
        Pass(2);
        EXPECT_FALSE(MVCamera::instance->IsScanning() || IsSeen("Flash") || IsSeen("Reticle") ||
                     IsSeen("Taken"));
        EXPECT_TRUE(IsSeen("BackButton"));
        EXPECT_EQ(Player().scannerSlots.current, 4);
        EXPECT_TRUE(IsSeen("ErrorText") || IsSeen("Bubble")) << "there is time to read";
        ASSERT_TRUE(WaitUntil([] { return !IsSeen("ErrorText"); }));
    }
    EXPECT_EQ(Logged("Scanner timeout."), 1);
    EXPECT_EQ(Logged("Image store service result=Success"), 5) << "all that had a photo";
    EXPECT_EQ(Logged(services.web.ApiKey()), 0);
}

TEST_F(ScannerTest, APhotoWithoutACarBringsNoneAndDoesNotComeBackThatDay) {
    Files::Write("house.jpg", PaintCar(800, 600).EncodeJpeg(), Folders::Home() / "photos");
    Open(SCENES::MVCamera);
    Pass(1);
    EXPECT_FALSE(Object::FindAnywhere("Street"));
    Tap("Shoot", 0.2);
    ASSERT_TRUE(WaitUntil([] { return IsSeen("ErrorText"); }, 11));
    EXPECT_EQ(Words("ErrorText"), Localized("no_plate_found"));
    Pass(2);
    EXPECT_TRUE(Object::FindAnywhere("Street"));
    EXPECT_EQ(Player().scannerSlots.current, 4);
    EXPECT_EQ(MVCarHandler::GetCarListCount(), 1);
}

TEST_F(ScannerTest, LeavingInMidScanLeavesNothingHanging) {
    Enter();
    Vec2 lowered = Seen("BackButton").GetRect().AnchoredPosition();
    Switches::Run("web Recognition slow 3000");
    Tap("Shoot");
    Tap("BackButton", 5);
    EXPECT_EQ(MVCarHandler::GetCarListCount(), 1);

    Switches::Run("web Recognition well");
    Enter();
    Tap("Shoot", 2);
    ASSERT_TRUE(ShowACar::IsShowingCar());
    Open(SCENES::MVSettings);
    EXPECT_FALSE(ShowACar::IsShowingCar() || MVXPHandler::HasTempXP() || services.camera.IsRunning());
    EXPECT_GT(Seen("BackButton").GetRect().AnchoredPosition().y, lowered.y);
}

TEST_F(ScannerTest, ThePlayerLoadedMeanwhileDoesNotCountTheFirstScanTwice) {
    Enter();
    Tap("Shoot", 2);
    ASSERT_TRUE(ShowACar::IsShowingCar());
    double loaded = Player().updateTime;
    Switches::Run("push update_player");
    Pass(0.3);
    EXPECT_GT(Player().updateTime, loaded);
    EXPECT_EQ(Player().currentStreak, 0);
}

TEST_F(ScannerTest, ALostAnswerStillBringsTheCarAndTheCharges) {
    Enter();
    Switches::Run("lose 1 answers");
    Tap("Shoot", 20);
    EXPECT_TRUE(IsSeen("RevealOverlay"));
    EXPECT_EQ(int(Player().scannerSlots.current), 3);
    EXPECT_EQ(MVCarHandler::GetCarListCount(), 2);
}

TEST_F(ScannerTest, ThePlayerMayLeaveWhenNoAnswerComes) {
    Enter();
    Switches::Run("lose 2 for add_car_2");
    Tap("Shoot", 9);
    EXPECT_FALSE(IsSeen("BackButton"));
    Pass(4);
    EXPECT_TRUE(IsSeen("BackButton"));
}

TEST_F(ScannerTest, ACarThatComesWhenThePlayerHasLeftIsInTheGarage) {
    Enter();
    Switches::Run("lose 1 for add_car_2");
    Switches::Run("delay 7000 for add_car_2");
    Tap("Shoot", 12);
    Tap("BackButton", 10);
    EXPECT_EQ(MVCarHandler::GetCarListCount(), 2);
    EXPECT_FALSE(ShowACar::IsShowingCar() || MVXPHandler::HasTempXP());
}

TEST_F(ScannerTest, TheGaugeRechargesWhileOneWatches) {
    Enter();
    EXPECT_FLOAT_EQ(Fill("Charges"), 0.8f);
    Charge(2.5);
    EXPECT_NEAR(Fill("Charges"), 0.5, 0.01);
    EXPECT_NEAR(Fill("Progress"), 0.905, 0.01);
    EXPECT_NEAR(DeltaAngle(Seen("Charging").transform.LocalEuler().z, -144), 0, 0.1);
    Charge(0.99);
    Tap("Shoot", 1);
    EXPECT_EQ(Words("Headline"), "RECHARGE THE SCANNER?");
    Pass(15);
    EXPECT_GE(Player().scannerSlots.current, 1);
    EXPECT_NEAR(Fill("Charges"), 0.2, 0.01);
}

TEST_F(ScannerTest, ARechargeCostsWhatIsStillMissingAndIsNotSoldToAFullGarage) {
    Switches::Run("grant greens 200");
    Reload();
    Enter();
    Charge(0.5);
    int price = Player().scannerSlots.GetRechargePrice(), greens = Player().greens;
    Pass(90);
    EXPECT_EQ(Player().scannerSlots.GetRechargePrice(), price - 3);
    Tap("Shoot", 1);
    Tap("Button0", 2);
    EXPECT_EQ(Player().greens, greens - price + 3);
    EXPECT_EQ(Stored()["greens"], Json(greens - price + 3));

    Charge(0.5);
    Switches::Run("grant slots -9");
    Reload();
    for (const char* button : {"Shoot", "Refill"}) {
        Tap(button, 1);
        EXPECT_EQ(Words("Headline"), "YOUR GARAGE IS FULL") << button;
        Tap("Button1", 1);
    }
}

TEST_F(ScannerTest, ADoubleTapOnThePictureShoots) {
    Enter();
    Tap("Preview", 1);
    EXPECT_FALSE(MVCamera::instance->IsScanning());
    Tap("Preview", 0.1);
    Tap("Preview", 0.1);
    EXPECT_TRUE(MVCamera::instance->IsScanning());
}

TEST_F(ScannerTest, PinchingZoomsUpToTwice) {
    Enter();
    Input::Press(1, {375, 500});
    Drag({375, 600}, {375, 750});
    EXPECT_NEAR(services.camera.Zoom(), 1.4, 0.01);
    Input::Move(0, {375, 1300});
    Frames(1);
    EXPECT_EQ(services.camera.Zoom(), 2);
}

TEST_F(ScannerTest, TheLargestPlateWinsAndColoursGetThePalettesNames) {
    auto response =
        Records::FromJson<VehicleScannerV2Response>(*Json::Parse(R"({"matches": [null, {"plate": "none"},
        {"plate": "first", "plate_area": {"w": 10, "h": 5}, "color": "grey", "vehicle_type": "van"},
        {"plate": "second", "plate_area": {"w": 25, "h": 2}}, {"plate_area": {"w": 7, "h": 7}}]})"));
    const Json written = response->ToJson()["matches"];
    EXPECT_EQ(written[1]["Plate"], Json("first"));
    EXPECT_EQ(written[1]["ColorHex"], Json("7C8698"));
    EXPECT_EQ(written[2]["ColorHex"], Json("FFFFFF"));
    EXPECT_TRUE(written[2].Has("Country") && written[2]["Country"].IsNull());
    auto best = response->GetBestMatch();
    EXPECT_EQ(best->Plate + best->Color + best->Body, "firstgrayvan");
}

TEST(Viewfinder, ShrinksOnlyWhatIsTooHighOrTooWide) {
    for (auto [from, to] : {std::pair<glm::ivec2, glm::ivec2>({1280, 720}, {720, 405}),
                            {{720, 1280}, {720, 1280}},
                            {{2000, 1500}, {1706, 1280}}}) {
        Picture resized = Viewfinder::ResizeTexture(Picture(from.x, from.y));
        EXPECT_EQ(glm::ivec2(resized.width, resized.height), to);
    }
}

}
