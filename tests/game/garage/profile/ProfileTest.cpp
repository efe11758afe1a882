#include "engine/audio/EngineSound.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/garage/levelup/ViewLevelUp.h"
#include "game/garage/profile/CarPopup.h"
#include "game/garage/profile/CarStage.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/message/RequestProblem.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tests/game/garage/profile/ShownCarTest.h"

// The garage's view of a car, without the garage.
class ProfileTest : public ShownCarTest {
protected:
    struct Account {
        int parts = 1000, tools = 100000, level = 1;
    };

    ProfileTest() {
        MVLobby::instance->object->SetActive(false);
        Seen("World").SetActive(false);
        view = Assets::Load<Template>("garage/profile/show_car")->Instantiate().Get<ShowACar>();
        profile = view->carStats;
        view->carLevelUp->onPostUpgradedCar.Add([this] { ++closedAfterUpgrade; });
        view->carLevelUp->onLevelUpCar.Add([this](const Stats& points) {
            Backend().cars->UpgradeCar(profile->currentCar, points,
                                       WhileAlive(view->carLevelUp.Get(), &ViewLevelUp::ShowLevelUpEffect),
                                       [](auto& answer) { RequestProblem::Tell(answer, "ERROR"); });
        });
    }

    Ptr<Car> Own(const std::string& type, Account account) {
        std::string id = Win(type)->carData->gsID();
        services.backend.Change([&](Call& call) {
            call.player["parts_wallet"][type] = account.parts;
            call.player["tools"] = account.tools;
            Cars::Find(call, id)["upgrade_2"]["current_level"] = account.level;
        });
        Reload();
        return Car::GetCarFromID(id);
    }
    void Show(const Ptr<Car>& car) {
        profile->SetToCar(car, true, true, true);
        profile->SpawnCar(car);
        profile->SetBackground(car);
        profile->PopIn();
        Pass(1.5);
    }
    void ConfirmLevelUp() {
        Tap("LevelUp");
        for (const char* button : {"AddTopSpeed", "AddHandling", "AddTopSpeed"}) Tap(button);
        Tap("Upgrade", 0.15);
    }
    // How much of the picture's width and height the car's body takes; all of it has to be in the window.
    Vec2 ShareOfPicture(float windowBottom) const {
        const Renderer& body = profile->CurrentCarObj()->GetCarBodyRenderer();
        Bounds box = body.MeshBounds();
        Vec2 least(1), most(0);
        for (int i = 0; i < 8; ++i) {
            Vec3 corner = box.center + box.extents * Vec3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
            Vec2 seen(view->camObj->Get<Camera>()->ToViewport(body.GetTransform().PointToWorld(corner)));
            least = glm::min(least, seen);
            most = glm::max(most, seen);
        }
        EXPECT_TRUE(least.x > 0 && most.x < 1 && least.y > windowBottom && most.y < 0.9f)
            << least.x << " " << least.y << " to " << most.x << " " << most.y;
        return most - least;
    }

    Ref<ShowACar> view;
    Ref<ViewCarStats> profile;
    int closedAfterUpgrade = 0;
};

TEST_F(ProfileTest, TellsAllOfACarAndLessOfAType) {
    Own("apexa", {});
    Ptr<Car> car = Own("apexa", {});
    car->carData->Brand = "Norda";
    car->carData->Model = "<b>Nine";
    car->carData->nickname = "Big Red Thunder";
    car->carData->accessories = {"spoiler01", "roof_crown01"};
    car->carData->history = Make<CarHistory>(CarHistory{.km_driven = 12.34f, .races_driven = 7, .pos1 = 2});
    car->carData->cooldown = Backend().GetCurrentTime().ToEpoch() + 4000;
    Show(car);
    SavePicture("profile_0");
    EXPECT_EQ(Words("Date"), "Scanned");
    EXPECT_EQ(Fact("WasA"), "Norda <b>Nine");
    EXPECT_EQ(Fact("Distance") + Fact("RacesDriven") + Fact("Second"), "12.3 km72");
    EXPECT_EQ(Words("Nickname"), "'Big Red \nThunder'");
    EXPECT_EQ(Seen("SimilarCars").ChildCount(), 1);
    EXPECT_TRUE(IsSeen("Cooldown"));
    Pass(3.1);
    EXPECT_FALSE(IsSeen("Cooldown"));
    for (float position : {0.55f, 0.0f}) {
        Seen("Sheet").Get<ScrollView>()->SetVerticalPosition(position);
        Pass(0.1);
        SavePicture(position > 0 ? "profile_1" : "profile_2");
    }

    Object& popup = Assets::Load<Template>("garage/car_popup")->Instantiate(profile->object);
    popup.Get<CarPopup>()->SetToCar(car);
    popup.Get<CarPopup>()->SetPopup(true);
    Pass(1);
    SavePicture("profile_popup_0");
    popup.GetInChildren<ScrollView>()->SetVerticalPosition(0);
    Pass(0.5);
    SavePicture("profile_popup_1");
    EXPECT_NE(popup.GetInChildren<ToolboxContent>()->GetSpawnedObject(1), nullptr) << "a tile for each item";
    popup.Destroy();

    profile->SetToUnicar(car->carData->unicar(), false);
    EXPECT_FALSE(IsSeen("ScrapArea") || IsSeen("History") || IsSeen("Building") || IsSeen("Favourite"));
    EXPECT_EQ(Words("Date"), "First seen");
    profile->SetToUnicar(MVCarHandler::GetUnicarCarData("zenithra")->unicar(), true);
    profile->PopIn();
    Pass(1);
    SavePicture("profile_type");
    EXPECT_TRUE(IsSeen("NotOwned") && IsSeen("BuildLock") && !IsSeen("Information"));

    Show(Own("haulo", {}));
    EXPECT_EQ(Words("Date"), "In the garage since");
    EXPECT_TRUE(IsSeen("NoSimilar") && IsSeen("ScrapArea") && !IsSeen("WasA") && !IsSeen("TypeArea"));
}

TEST_F(ProfileTest, TheLevelUpButtonTellsWhatIsMissing) {
    Show(Own("apexa", {.parts = 0}));
    Tap("LevelUp");
    SavePicture("profile_parts");
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip() && !IsSeen("LevelUpView"));

    Show(Own("apexa", {.level = MVManagers::Settings()->car_settings.max_car_level}));
    SavePicture("profile_max");
    EXPECT_TRUE(IsSeen("MaxLevel") && !IsSeen("LevelUp"));

    Show(Own("apexa", {.tools = 0}));
    ConfirmLevelUp();
    Pass(1);
    EXPECT_TRUE(MVMessage::IsShowingMessage());
    EXPECT_EQ(Requests("LogEventRequest_upgrade_car_2"), 0);
}

TEST_F(ProfileTest, CarsOfAllSizesFillTheStageAndALateOneIsDropped) {
    for (const char* type : {"pebble", "longhaul", "roamwell", "zenithra"}) {
        SCOPED_TRACE(type);
        Ptr<Car> car = Own(type, {});
        profile->SpawnCar(MVCarHandler::playerCarlist.at(0));
        Show(car);
        SavePicture(std::string("size_") + type);
        EXPECT_EQ(profile->stage->Turntable().GetAllInChildren<Car3DModel>().size(), 1u);
        EXPECT_EQ(profile->CurrentCarObj()->object->name, type);
        EXPECT_GT(ShareOfPicture(0.46f).x, 0.55f);
        Tap("LevelUp", 1.2);
        EXPECT_GT(ShareOfPicture(0.46f).x, 0.55f);
        Tap("CloseLevelUp", 1);
    }
}

TEST_F(ProfileTest, ADragTurnsTheCarAndAFlickLetsItSpinOn) {
    Show(Own("apexa", {}));
    auto yaw = [&] { return profile->stage->Turntable().transform.LocalEuler().y; };
    Vec2 screen(Screen::Size());
    Drag(screen * Vec2(0.75f, 0.7f), screen * Vec2(0.25f, 0.7f));
    EXPECT_NEAR(yaw(), 250, 0.5);
    Input::Move(0, screen * Vec2(0.2f, 0.7f));
    Input::Release(0);
    Frames(1);
    float released = yaw();
    Pass(4);
    float rest = yaw();
    EXPECT_GT(rest, released + 5);
    Pass(1);
    EXPECT_NEAR(yaw(), rest, 0.1);
}

TEST_F(ProfileTest, ALevelUpSpendsThePointsThatWereConfirmed) {
    Ptr<Car> car = Own("apexa", {});
    Show(car);
    Tap("LevelUp", 1.6);
    SavePicture("levelup_0");
    for (const char* button : {"AddTopSpeed", "Plus", "AddTopSpeed"}) Tap(button);
    Tap("Slot1");
    EXPECT_EQ(Seen("Offer").transform.LocalScale().x, 0);
    SavePicture("levelup_1");
    Tap("AddHandling");
    view->carLevelUp->AddToStat(1); // a fourth
    SavePicture("levelup_2");
    Tap("Upgrade", 0.15);
    view->carLevelUp->LevelUp_Bttn();
    view->carLevelUp->RemovePoint(0); // while the answer is on its way
    for (int i = 0; i < 8; ++i) {
        Pass(i == 7 ? 0.7 : 1);
        SavePicture("levelup_effect_" + std::to_string(i));
    }
    Pass(2);
    EXPECT_EQ(Requests("LogEventRequest_upgrade_car_2"), 1);
    Json stats = Stored()["cars"].Items().back()["stats"];
    EXPECT_EQ(std::tuple(Whole(stats, "TOP_SPEED"), Whole(stats, "ACCELERATION"), Whole(stats, "HANDLING")),
              std::tuple(2, 0, 1));
    EXPECT_TRUE(Words("TopSpeed").starts_with(std::to_string(std::lround(car->GetSpeed()))));
    Tap("CloseLevelUp", 1);
    EXPECT_EQ(closedAfterUpgrade, 1);
    EXPECT_EQ(Words("CarLevel"), "2");
}

TEST_F(ProfileTest, TheEngineOfALevelUpHeedsTheSoundSwitch) {
    MVLocalSettings::soundEffectVolume = 0;
    Show(Own("apexa", {}));
    ConfirmLevelUp();
    auto engine = [&] { return view->object->Root().GetInChildren<EngineSound>(); };
    ASSERT_TRUE(WaitUntil(engine, 10));
    EXPECT_EQ(engine()->masterVolume, 0);
}

TEST_F(ProfileTest, LeavingTheLevelUpAtAnyMomentEndsAllOfIt) {
    Show(Own("apexa", {}));
    for (double wait : {0.0, 1.5, 3.0, 5.0, 7.4}) {
        SCOPED_TRACE(wait);
        ConfirmLevelUp();
        Pass(wait);
        view->carLevelUp->Bttn_Back();
        Pass(1.5);
        EXPECT_EQ(view->object->GetInChildren<EngineSound>(), nullptr);
        EXPECT_FALSE(IsSeen("LevelUpCameras") || IsSeen("Glitter") || IsSeen("Confetti"));
        Pass(8);
        EXPECT_TRUE(IsSeen("Profile"));
    }
    EXPECT_EQ(closedAfterUpgrade, 5);
    ConfirmLevelUp();
    Pass(3);
    Open(SCENES::MVSettings); // nothing of it goes on without its scene
}

TEST_F(ProfileTest, AnAnswerAfterLeavingOnlyRenewsTheNumbersAndARefusalPlaysNothing) {
    Show(Own("apexa", {}));
    profile->Bttn_ShowLevelUpCar();
    for (int stat : {0, 0, 0}) view->carLevelUp->AddToStat(stat);
    view->carLevelUp->LevelUp_Bttn();
    view->carLevelUp->Bttn_Back();
    EXPECT_EQ(Words("CarLevel"), "1");
    Pass(2);
    EXPECT_EQ(Words("CarLevel"), "2");
    EXPECT_FALSE(IsSeen("Glitter"));

    ASSERT_TRUE(WaitUntil([] { return !IsSeen("AchievementBadge"); }, 5)); // the level-up's
    services.backend.Change([](Call& call) { call.player["parts_wallet"]["apexa"] = 0; });
    ConfirmLevelUp();
    Pass(2);
    EXPECT_FALSE(IsSeen("Glitter"));
    Tap("Button0", 1);
    Input::PressKey(Key::Escape);
    Input::ReleaseKey(Key::Escape);
    Pass(1);
    EXPECT_EQ(Words("CarLevel"), "2");
    EXPECT_FALSE(Seen("LevelUp").Get<ButtonHold>()->IsInteractable());

    profile->Bttn_ShowLevelUpCar();
    Pass(1);
    SavePicture("levelup_missing");
    EXPECT_TRUE(Words("Missing").starts_with("Cost") && !IsSeen("Slots") && !IsSeen("Markers"));
}

TEST_F(ProfileTest, NothingIsCutOff) {
    Ptr<Car> car = Own("longhaul", {});
    car->carData->nickname = std::string(16, 'W');
    car->carData->Brand = "Westmoreland";
    car->carData->Model = "Grand Wagon 4x4";
    car->carData->accessories = {"spoiler01", "roof_rack01"};
    OnAllScreens([&](const std::string& screen) {
        Show(car);
        SavePicture("shape_" + screen + "_3");
        EXPECT_EQ(FindCutTexts(Seen("CarArea")) + FindCutTexts(Seen("Heading")), "");
        Seen("Sheet").Get<ScrollView>()->SetVerticalPosition(0);
        Pass(0.5);
        SavePicture("shape_" + screen + "_4");
        EXPECT_EQ(FindCutTexts(Seen("InfoArea")), "");
        profile->Bttn_ShowLevelUpCar();
        Pass(1.2);
        SavePicture("shape_" + screen + "_5");
        for (int stat : {0, 1, 2}) view->carLevelUp->AddToStat(stat);
        Pass(0.5);
        EXPECT_EQ(FindCutTexts(Seen("LevelUpView")), "");
        Tap("CloseLevelUp");
    });
}
