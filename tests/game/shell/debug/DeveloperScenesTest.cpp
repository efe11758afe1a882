#include "engine/files/Files.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/input/Input.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/shell/debug/DizivuzerTester.h"
#include "game/shell/debug/SignInGraphicsTester.h"
#include "game/shell/viewer/CaptureWithAlpha.h"
#include "game/shell/viewer/CarViewer.h"
#include "game/shell/viewer/CarViewerCapture.h"
#include "game/shell/viewer/CarViewerRotate.h"
#include "game/visuals/cars/Car3DModel.h"
#include "services/StandIns.h"
#include "tests/EngineTest.h"

class DeveloperScenesTest : public EngineTest {
protected:
    ~DeveloperScenesTest() override { Loop::Quit(); } // while the services are still there

    // The component on the object of that name.
    template <class T> T& Open(const char* scene, const char* object) {
        Scenes::Load(scene);
        for (int frames = 0; frames < 2000 && !Object::FindAnywhere(object); ++frames) Frames(1);
        Pass(1);
        return *Ref<T>(Ref<Object>(Object::FindAnywhere(object))->Get<T>());
    }
    CarViewer& OpenViewer() { return Open<CarViewer>("CarViewer", "CarViewer"); }
    static std::vector<std::string> Saved() {
        return Files::List("", "*.png", Files::Depth::Nested, Folders::Desktop());
    }

    StandIns services;
};

TEST_F(DeveloperScenesTest, TheViewerShowsEveryModelAndTypeAndFitsEveryItem) {
    CarViewer& viewer = OpenViewer();
    for (size_t count : {viewer.modelList.size(), viewer.unicarList.size()}) {
        for (size_t step = 1; step <= count; ++step) {
            viewer.Bttn_ChangeCar(1);
            for (int frames = 0; frames < 100 && viewer.IsLoadingCar(); ++frames) Frames(1);
            ASSERT_TRUE(viewer.car) << viewer.CurrentName();
            ASSERT_EQ(size_t(viewer.currentCarIndex), step % count);
        }
        viewer.Bttn_ToggleCarType();
    }
    Pass(0.5);
    auto parts = [&] { return viewer.car->object->GetAllInChildren<Renderer>().size(); };
    size_t bare = parts();
    viewer.AddAccessory("spoiler01", nullptr);
    Pass(0.2);
    EXPECT_GT(parts(), bare);
    viewer.AddAccessory("spoiler01", nullptr);
    Pass(0.2);
    EXPECT_EQ(parts(), bare);
    for (auto& item : MVManagers::instance->mvPlayerinventory->accessoryTemplates) {
        viewer.AddAccessory(item->key, nullptr);
        Frames(2);
    }
}

TEST_F(DeveloperScenesTest, ADragAcrossTheScreenTurnsTheCarByAThird) {
    CarViewer& viewer = OpenViewer();
    viewer.RotateCarsToAngle(10);
    auto& drag = *Object::FindAnywhere("DragArea")->Get<CarViewerRotate>();
    PointerEvent event{.pressPosition = {Window::Size().x, 0}};
    drag.OnDragStart(event);
    drag.OnDrag(event);
    Pass(0.5);
    EXPECT_NEAR(viewer.StartDragging(), 130, 0.1);
}

TEST_F(DeveloperScenesTest, OnSpringsTheCarStandsOnTheFloor) {
    CarViewer& viewer = OpenViewer();
    viewer.AddPhysics();
    viewer.AddPhysics();
    Pass(3);
    EXPECT_NEAR(viewer.car->GetTransform().Position().y, 0, 0.2);
}

TEST_F(DeveloperScenesTest, AScreenshotRunEndsWithTheLastModel) {
    CarViewer& viewer = OpenViewer();
    viewer.superSizeInt = 1;
    viewer.SetCar(int(viewer.modelList.size()) - 2);
    viewer.Bttn_SaveAll();
    Pass(3);
    EXPECT_EQ(Saved(), (std::vector<std::string>{"Screenshot1.png", "Screenshot2.png"}));
    EXPECT_EQ(viewer.currentCarIndex, 0);
}

TEST_F(DeveloperScenesTest, ASeriesIsTransparentAndStaysInItsFolder) {
    CarViewerCapture& capture = *OpenViewer().Get<CarViewerCapture>();
    capture.width = capture.height = 48;
    capture.SetFileName("car");
    capture.SaveSeries();
    Pass(2);
    ASSERT_EQ(Saved().size(), 7u);
    Picture first = *Picture::Decode(*Files::ReadBytes(Saved().front(), Folders::Desktop()));
    Picture last = *Picture::Decode(*Files::ReadBytes(Saved().back(), Folders::Desktop()));
    EXPECT_EQ(first.width, 96);
    EXPECT_EQ(first.At(2, 2)[3], 0);
    EXPECT_EQ(first.At(48, 50)[3], 255);
    EXPECT_NE(first.pixels, last.pixels);

    auto& camera = *Object::FindAnywhere("Lens")->Get<CaptureWithAlpha>();
    std::string outside = (Folders::Home() / "outside").string();
    for (auto [name, folder] : {std::pair<std::string, std::string>("../outside", ""),
                                {outside, ""},
                                {"a", "b/../.."},
                                {"a", outside}})
        EXPECT_FALSE(camera.SaveScreenshot(false, 8, 8, 1, name, folder, false)) << name << folder;
    camera.UpScale = 1000;
    EXPECT_EQ(camera.Screenshot(false, 4096, 1).width, Window::LargestTexture());
}

TEST_F(DeveloperScenesTest, ARevealedCarReachesNeitherGarageNorBackend) {
    OpenViewer().Bttn_ShowScannedCar();
    Pass(12);
    ShowACar::instance->showScannedCar->EndShowCar();
    Frames(2);
    EXPECT_FALSE(ShowACar::instance);
    EXPECT_TRUE(MVCarHandler::playerCarlist.empty());
    EXPECT_FALSE(services.backend.IsAvailable());
}

TEST_F(DeveloperScenesTest, TheSignInPreviewStopsAtItsFirstAndLastStage) {
    auto& tester = Open<SignInGraphicsTester>("SignInTester", "Screen");
    for (auto [key, stage] : {std::pair(Key::Right, 4), {Key::Left, -2}}) {
        for (int presses = 0; presses < 8; ++presses) {
            Input::PressKey(key);
            Input::ReleaseKey(key);
            Pass(0.2);
        }
        EXPECT_EQ(tester.currentStage, stage);
    }
}

TEST_F(DeveloperScenesTest, TheRaceSwitcherWrapsAtBothEnds) {
    auto& tester = Open<DizivuzerTester>("RaceTester", "Tester");
    const MVManagers& hub = *MVManagers::instance;
    tester.ChangeCar(-1);
    tester.ChangeAccessory(-1);
    EXPECT_EQ(size_t(tester.currentCar), hub.mvCarhandler->carVisuals.size() - 1);
    EXPECT_EQ(size_t(tester.currentAccessory), hub.mvPlayerinventory->accessoryTemplates.size() - 1);
    tester.ChangeCar(1);
    tester.ChangeAccessory(1);
    Pass(0.5);
    EXPECT_EQ(tester.currentCar + tester.currentAccessory, 0);
}
