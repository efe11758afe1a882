#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/backend/account/KillSwitch.h"
#include "game/data/player/MVXPHandler.h"
#include "game/garage/profile/CarStage.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tests/game/garage/profile/ShownCarTest.h"

class RevealTest : public ShownCarTest {
protected:
    using State = ShowScannedCar::ShowScannedCarState;
    static State Now() { return ShowACar::GetShowScannedCar().State(); }
    static std::string ShownType() { return ShowACar::instance->carStats->currentUnicar->Uni_key; }

    Ptr<Car> WinWithXP(const std::string& type, CarXP xp) {
        Ptr<Car> car = Win(type);
        car->carData->xp = xp;
        for (int gain : {xp.firstTodayXP, xp.unicarXP}) MVXPHandler::AddTempXP(gain, car->carData->gsID());
        return car;
    }
    void GoOnToProfile() {
        Pass(2.5);
        Tap("RevealOverlay", 1.2);
        ASSERT_EQ(Now(), State::PROFILE);
    }
    void AskToScrap() {
        Seen("Content").GetRect().SetAnchoredY(500);
        Pass(0.1);
        Tap("Scrap", 1);
    }
};

TEST_F(RevealTest, CelebratesTheFirstScanThenTheNewTypeAndGivesTheLobbyBack) {
    Ptr<Car> car = WinWithXP("apexa", {20, 50});
    Player().currentStreak = 2;
    int covered = 0;
    ShowACar::GetShowScannedCar().cameraDisable.Add([&] { ++covered; });
    ShowACar::ShowANewCar(car, true);
    for (int i = 0; i < 7; ++i) {
        Pass(0.2);
        SavePicture("reveal_intro_" + std::to_string(i));
        EXPECT_EQ(Now(), State::INTRO);
    }
    EXPECT_EQ(covered, 1);
    Pass(1.2);
    SavePicture("reveal_streak");
    EXPECT_EQ(Now(), State::FIRSTSCANOFTHEDAY);
    EXPECT_GT(Seen("Days").Child(2).Child(0).transform.LocalScale().x, 1);
    EXPECT_EQ(Seen("Days").Child(3).Child(0).transform.LocalScale().x, 0);

    Tap("RevealOverlay", 1.1);
    SavePicture("reveal_type_0");
    EXPECT_EQ(Words("UpperText"), "NEW");
    Pass(1.3);
    SavePicture("reveal_type_1");
    Tap("RevealOverlay", 1.5);
    SavePicture("reveal_with_profile");
    EXPECT_EQ(Now(), State::PROFILE);
    EXPECT_FALSE(IsSeen("LevelUp") || IsSeen("BaseStats") || IsSeen("Favourite"));

    Tap("CloseReveal", 2);
    EXPECT_FALSE(ShowACar::IsShowingCar() || IsSeen("Reveal") || MVXPHandler::HasTempXP());
    EXPECT_FALSE(MVSceneloader::instance->sceneLoaderBackBttn->IsActive());
    EXPECT_NE(Camera::Main(), nullptr);
    SavePicture("reveal_z_closed");
}

TEST_F(RevealTest, TheLowestCarStaysAboveTheFloorAndTheHighestBelowTheSignOfItsKind) {
    ShowACar::ShowANewCar(Win("zenithra"), false);
    const ViewCarStats& profile = *ShowACar::instance->carStats;
    ASSERT_TRUE(WaitUntil([&] { return profile.CurrentCarObj() != nullptr; }));
    for (float floor = profile.stage->GetTransform().Position().y; Now() == State::INTRO; Frames(1)) {
        float lowest = floor + 1;
        const Renderer& body = profile.CurrentCarObj()->GetCarBodyRenderer();
        for (const Vertex& vertex : body.object->Get<MeshRenderer>()->SharedMesh()->vertices)
            lowest = std::min(lowest, body.GetTransform().PointToWorld(vertex.position).y);
        ASSERT_GT(lowest, floor);
    }
    GoOnToProfile();
    Tap("CloseReveal", 2);

    ShowACar::ShowANewCar(Win("longhaul"), false);
    Pass(2.5);
    const Camera& eye = *Seen("Reveal").Find("Stage/Eye")->Get<Camera>();
    Bounds truck = profile.CurrentCarObj()->GetCarBodyRenderer().WorldBounds();
    EXPECT_GT(eye.ToViewport(Seen("Emblem").transform.Position()).y,
              eye.ToViewport(truck.center + Up * truck.extents.y).y);
}

TEST_F(RevealTest, TheBannerLeavesTheScreenBeforeItIsTakenAway) {
    ShowACar::ShowANewCar(Win("sprocket"), false);
    Pass(3);
    Tap("RevealOverlay", 0);
    float height = 0;
    for (; IsSeen("TypeLogo"); Frames(1)) height = Seen("TypeLogo").transform.Position().y;
    EXPECT_LT(height, 0) << "it vanished over the car";
}

TEST_F(RevealTest, ThreeCarsComeOneAfterAnother) {
    std::vector cars = {Win("longhaul"), Win("pebble"), Win("gramps")};
    int closed = 0;
    for (auto& car : cars) ShowACar::ShowANewCar(car, false);
    ShowACar::instance->OnCloseShowACar = [&] { ++closed; };
    for (size_t i = 0; i < cars.size(); ++i) {
        EXPECT_EQ(ShownType(), cars[i]->carData->unicar()->Uni_key);
        EXPECT_EQ(bool(Car::GetCarFromID(cars[2]->carData->gsID())), i == 2);
        SavePicture("queue_" + std::to_string(i) + "a");
        Pass(2.5);
        SavePicture("queue_" + std::to_string(i) + "b");
        GoOnToProfile();
        SavePicture("queue_" + std::to_string(i) + "c");
        EXPECT_EQ(IsSeen("ScrapArea"), i > 0) << "those that had to wait always have it";
        EXPECT_EQ(closed, 0);
        Tap("CloseReveal", 0.03);
        Tap("CloseReveal", 0.5);
    }
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(ShowACar::IsShowingCar());
}

TEST_F(RevealTest, ASceneChangeInTheMiddleBlocksNothing) {
    ShowACar::ShowANewCar(WinWithXP("apexa", {20, 50}), true);
    Pass(0.5);
    Open(SCENES::MVSettings);
    EXPECT_FALSE(ShowACar::IsShowingCar() || MVXPHandler::HasTempXP());
    ShowACar::ShowANewCar(Win("haulo"), true);
    GoOnToProfile();
    EXPECT_EQ(ShownType(), "haulo");
}

TEST_F(RevealTest, LeavesNoWayIntoTheGameWhilePlayIsForbidden) {
    Backend().killSwitch->killswitchOutdated = KillSwitchState::UNAVAILABLE;
    Open(SCENES::MVPleaseUpdate);
    ShowACar::ShowANewCar(Win("haulo"), true);
    GoOnToProfile();
    Tap("CloseReveal", 2);
    EXPECT_FALSE(IsSeen("Reveal") || MVSceneloader::instance->sceneLoaderBackBttn->IsActive());
    MVSceneloader::instance->ForceLoadScene(SCENES::MVRaces); // as a message's button does
    EXPECT_FALSE(MVSceneloader::instance->IsLoading());
}

TEST_F(RevealTest, ACarThatComesWhileItClosesIsShown) {
    Ptr<Car> late = Win("haulo");
    ShowACar::ShowANewCar(Win("apexa"), true);
    GoOnToProfile();
    Tap("CloseReveal", 0.2);
    ShowACar::ShowANewCar(late, true);
    GoOnToProfile();
    Tap("CloseReveal", 2);
    EXPECT_FALSE(IsSeen("Reveal"));
}

TEST_F(RevealTest, ScrapsTheNewCarOnceAndCloses) {
    Ptr<Car> car = Win("apexa");
    int tools = Player().tools + car->carData->upgrade_2->tools_on_scrap;
    ShowACar::ShowANewCar(car, true);
    Reload(); // the list holds another record of it now
    GoOnToProfile();
    AskToScrap();
    SavePicture("reveal_y_scrap");
    Tap("Button0", 0.7);
    ShowACar::instance->Bttn_ScrapCar();
    EXPECT_TRUE(Messages().empty());
    Pass(4);
    EXPECT_FALSE(IsSeen("Reveal"));
    EXPECT_EQ(MVCarHandler::GetCarListIncludingFreeCount(), 1);
    EXPECT_EQ(Player().tools, tools);
    EXPECT_EQ(Whole(Stored(), "tools"), tools);
}

TEST_F(RevealTest, NothingIsCutOff) {
    OnAllScreens([&](const std::string& screen) {
        ShowACar::ShowANewCar(WinWithXP("roamwell", {20, 50}), true);
        Pass(2.6);
        SavePicture("shape_" + screen + "_0");
        EXPECT_EQ(FindCutTexts(Seen("FirstScan")), "");
        Tap("RevealOverlay", 2.4);
        SavePicture("shape_" + screen + "_1");
        EXPECT_EQ(FindCutTexts(Seen("Title")), "");
        Tap("RevealOverlay", 1.2);
        SavePicture("shape_" + screen + "_2");
        Tap("CloseReveal", 2);
    });
}
