#include "engine/render/Camera.h"
#include "engine/ui/input/Input.h"
#include "game/data/cars/CarAssets.h"
#include "game/ui/message/FeatureDisabled.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tests/game/shell/lobby/LobbyTest.h"
#include <algorithm>

class LobbyBackgroundTest : public LobbyTest {
protected:
    static constexpr float ToNext = -300, ToPrevious = 300;

    void Show(const std::vector<std::string>& types) {
        SetCars(types);
        Rebuild();
    }
    void Rebuild() {
        Lobby().SetFavCar();
        Pass(0.5);
    }
    // The car in focus afterwards.
    std::string Swipe(float way, double wait = 2) {
        Vec2 start(375, 1000);
        Input::Press(0, start);
        Frames(1);
        Input::Move(0, start + Vec2(way, 0));
        Frames(1);
        Input::Release(0);
        Pass(wait);
        return Road().CurrentCarID();
    }

    static std::vector<Car3DModel*> Models() {
        return Road().object->Find("Cars")->GetAllInChildren<Car3DModel>();
    }
    static std::string CarInTheMiddle() {
        for (Car3DModel* model : Models()) {
            Vec3 seen = Camera::Main()->ToViewport(model->GetTransform().Position());
            if (std::abs(seen.x - 0.5f) < 0.02f && seen.z < 15) return model->object->name;
        }
        return "";
    }
    static long Dots() {
        return std::ranges::count_if(Part("LowerButtons/Dots").Children(), &Object::IsActive);
    }
    static bool HasNameTag() { return Part("LowerButtons/CarName").IsActive(); }
};

TEST_F(LobbyBackgroundTest, SwipesLeadAroundTheFirstTenFavourites) {
    Show({"pebble", "longhaul", "apexa", "pebble", "pebble", "pebble", "pebble", "pebble", "pebble",
          "roamwell", "haulo", "haulo"});
    ASSERT_EQ(Models().size(), 10u);
    EXPECT_EQ(Dots(), 10);
    EXPECT_FLOAT_EQ(Models()[3]->GetTransform().Position().x, -27);
    SavePicture("lobby_first");
    EXPECT_EQ(Swipe(ToPrevious), "car9");
    EXPECT_EQ(CarInTheMiddle(), "roamwell");
    SavePicture("lobby_last");
    EXPECT_EQ(Swipe(ToNext), "car0");
    EXPECT_EQ(Swipe(ToNext, 0.6), "car1");
    SavePicture("lobby_between");
    EXPECT_EQ(Swipe(ToNext), "car1"); // the camera was still on its way
    EXPECT_EQ(CarInTheMiddle(), "longhaul");
    SavePicture("lobby_long");
}

TEST_F(LobbyBackgroundTest, OpensOnTheCarWhoseNameWasShownLast) {
    Show({"pebble", "haulo", "apexa"});
    Swipe(ToNext);
    EXPECT_EQ(Swipe(ToNext, 0.5), "car2");
    Rebuild(); // before its name has come
    EXPECT_EQ(CarInTheMiddle(), "haulo");
    Swipe(ToNext);
    Open();
    EXPECT_EQ(CarInTheMiddle(), "apexa");
    SavePicture("lobby_third");
}

TEST_F(LobbyBackgroundTest, ItsFirstPictureHasTheCar) {
    Ref former = &Lobby();
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    WaitUntil([&] { return !former && MVLobby::instance; });
    Frames(1);
    EXPECT_EQ(Models().size(), 1u);
}

TEST_F(LobbyBackgroundTest, WithoutFavouritesOneCarIsShownUntilItIsScrapped) {
    SetCars({"pebble", "haulo", "apexa"}, false);
    MVCarHandler::playerCarlist[0]->carData->is_scraped = 1;
    Rebuild();
    EXPECT_EQ(Models().size(), 1u);
    EXPECT_EQ(Dots(), 0);
    EXPECT_EQ(Swipe(ToNext), "car1");
    EXPECT_TRUE(HasNameTag());
    std::ranges::reverse(MVCarHandler::playerCarlist); // as the garage does when it sorts them
    Rebuild();
    EXPECT_EQ(Road().CurrentCarID(), "car1");

    for (auto& car : MVCarHandler::playerCarlist) car->carData->is_scraped = 1;
    Rebuild();
    Lobby().SetUpperAndLowerButtons(true);
    Lobby().Bttn_QuickRace();
    EXPECT_EQ(Road().CurrentCarID(), "");
    EXPECT_TRUE(Models().empty());
    EXPECT_FALSE(HasNameTag());
    EXPECT_FALSE(Road().moveBackground);

    SetCars({});
    Open();
    EXPECT_FALSE(HasNameTag());
    SavePicture("lobby_no_car");
}

TEST_F(LobbyBackgroundTest, ACarThatCannotBeLoadedBlocksNothing) {
    ExpectError("cars/missing");
    auto broken = MakeAsset<CarVisuals>();
    broken->modelKey = "voltic";
    broken->carModelkAdressablePath = AssetLink<Template>("cars/missing");
    auto& visuals = MVManagers::instance->mvCarhandler->carVisuals;
    visuals.insert(visuals.begin(), broken);

    SetCars({"voltic", "haulo", "voltic", "apexa"});
    Lobby().SetFavCar();
    SetCars({"pebble"});
    Rebuild(); // too early
    EXPECT_EQ(Dots(), 2);
    EXPECT_EQ(CarInTheMiddle(), "haulo");
    EXPECT_EQ(Swipe(ToNext), "car3");
    EXPECT_EQ(CarInTheMiddle(), "apexa");
    Rebuild();
    EXPECT_EQ(CarInTheMiddle(), "pebble");
}

TEST_F(LobbyBackgroundTest, SwipesOverWhatCoversTheCarsDoNothing) {
    Show({"pebble", "haulo"});
    for (const char* panel : {"MissionsPanel/MissionsPage", "InboxPanel"}) {
        Part(panel).SetActive(true);
        EXPECT_EQ(Swipe(ToNext), "car0") << panel;
        Part(panel).SetActive(false);
    }
    FeatureDisabled::Show();
    Pass(0.5);
    EXPECT_EQ(Swipe(ToNext), "car0");
}
