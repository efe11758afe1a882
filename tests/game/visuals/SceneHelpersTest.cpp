#include "engine/animation/Animator.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/assets/SceneFile.h"
#include "engine/ui/input/Input.h"
#include "game/ui/motion/DelayAnimation.h"
#include "game/visuals/cars/SwapRecords.h"
#include "game/visuals/decoration/helpers/SetDollyPosition.h"
#include "tests/EngineTest.h"
#include <set>

// The small components that designers put on the objects of a 3D scene.
class SceneHelpersTest : public EngineTest {
protected:
    Object& Thing(const std::string& content) {
        return Place(R"(<template><object name="thing">)" + content + "</object></template>");
    }
    // Its clips move a sled from 0 to 100 in ten seconds.
    Object& Slide() {
        Object& slide = Thing(R"(<Animator/><object name="sled"/>)");
        for (auto& [id, clip] : SceneFile::ReadAssets(R"(<assets>
            <Clip id="GetCarScrollDown" loop="true"><move what="sled.pos.x" keys="0 0, 10 100"/></Clip>
            <Clip id="next"><move what="sled.pos.x" keys="0 0, 10 100"/></Clip></assets>)",
                                                      "test")) {
            clip->name = "test#" + id;
            slide.Get<Animator>()->clips.emplace_back(clip);
        }
        return slide;
    }
    static float SledOf(Object& slide) { return slide.Find("sled")->transform.LocalPosition().x; }
    void Hold(const std::vector<Key>& keys, double seconds) {
        for (Key key : keys) Input::PressKey(key);
        Pass(seconds);
    }
    void Release(const std::vector<Key>& keys) {
        for (Key key : keys) Input::ReleaseKey(key);
        Pass(1);
    }
};

TEST_F(SceneHelpersTest, CopiesOfAnAnimationRunOutOfStep) {
    std::set<float> places;
    for (int copy = 0; copy < 8; ++copy) {
        Object& slide = Slide();
        slide.Get<Animator>()->Trigger("GetCarScrollDown");
        slide.Add<DelayAnimation>();
        Frames(2);
        EXPECT_EQ(slide.Get<Animator>()->State(), "GetCarScrollDown");
        places.insert(SledOf(slide));
    }
    EXPECT_GT(*places.rbegin() - *places.begin(), 5);
}

TEST_F(SceneHelpersTest, AListWindsAnAnimationThatOtherwiseStandsStill) {
    Object& slide = Slide();
    auto& dolly = slide.Add<SetDollyPosition>();
    const std::pair<float, float> placeByScroll[] = {{0.5f, 50}, {0, 99.9f}, {-2, 99.9f}, {1.5f, 0.1f}};
    for (auto [scroll, place] : placeByScroll) {
        dolly.PositionValue({0, scroll});
        Pass(1);
        EXPECT_NEAR(SledOf(slide), place, 0.11) << scroll;
    }
}

TEST_F(SceneHelpersTest, APictureScrollsWithTheClockOnItsOwnObjectAlone) {
    const std::string mesh = R"(<MeshRenderer materials="materials/race#track"/>)";
    Object &belt = Thing(mesh + R"(<OffsetTexture scrollSpeedX="0.5" scrollSpeedY="-2"/>)"),
           &road = Thing(mesh);
    auto offsetOf = [](Object& thing) {
        return thing.Get<MeshRenderer>()->OwnMaterial()->GetTextureOffset("_MainTex");
    };
    Frames(1);
    Vec2 before = offsetOf(belt);
    Pass(2);
    EXPECT_LT(distance(offsetOf(belt) - before, Vec2(1, -4)), 0.01);
    EXPECT_EQ(offsetOf(road), Vec2(0, 0));
}

TEST_F(SceneHelpersTest, CoinsTumbleEachInItsOwnWayWhileTheGameStandsStill) {
    Clock::SetTimeScale(0);
    Object &one = Thing("<CoinRotation/>"), &other = Thing("<CoinRotation/>");
    Pass(1);
    EXPECT_NE(one.transform.Forward(), other.transform.Forward());
    EXPECT_GT(one.transform.Forward().z, std::cos(glm::radians(51.0f))) << "50 degrees a second at most";
}

TEST_F(SceneHelpersTest, ArrowKeysStepACameraAsideAndItsFollowersKeepUp) {
    Object& stage = Thing(R"(<object name="eye" pos="0 0 20"><Camera/><MoveCamera/></object>
        <object name="aim"><CamLookAt target="eye"/></object>
        <object name="sign" pos="5 5 5"><RotateTowardsCamera/></object>)");
    const std::pair<Key, float> steps[] = {{Key::Right, 20}, {Key::Right, 40}, {Key::Left, 20}};
    for (auto [key, x] : steps) {
        Hold({key}, 0.5);
        Release({key});
        const Vec3 eye(x, 0, 20);
        EXPECT_EQ(stage.Find("eye")->transform.Position(), eye);
        EXPECT_EQ(stage.Find("aim")->transform.Position(), eye);
        EXPECT_LT(distance(stage.Find("sign")->transform.Forward(), normalize(eye)), 0.001);
    }
}

TEST_F(SceneHelpersTest, KeysSteerDriveAndBrakeTheWheelsOfARig) {
    const struct {
        std::string drive;
        float front, rear;
    } cases[] = {{"RearWheelDrive", 0, 300}, {"FrontWheelDrive", 300, 0}, {"AllWheelDrive", 300, 300}};
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.drive);
        Object& rig = Thing(R"(<RigidBody mass="1200"/><BoxCollider size="1 1 3"/>
            <WheelDrive lockY="90" wheelShapeL="cars/pebble" wheelShapeR="cars/pebble" driveType=")" +
                            expected.drive + R"("/>
            <object name="left" pos="-1 0 1"><WheelCollider/></object>
            <object name="front" pos="1 0 1"><WheelCollider/></object>
            <object name="rear" pos="1 0 -1"><WheelCollider/></object>)");
        auto wheel = [&](const char* name) { return rig.Find(name)->Get<WheelCollider>(); };
        Hold({Key::Up, Key::Right, Key::X}, 1);
        EXPECT_EQ(wheel("front")->MotorTorque(), expected.front);
        EXPECT_EQ(wheel("rear")->MotorTorque(), expected.rear);
        EXPECT_EQ(wheel("left")->MotorTorque(), 12) << "the left side always creeps";
        EXPECT_EQ(Vec2(wheel("front")->SteerAngle(), wheel("rear")->SteerAngle()), Vec2(30, 0));
        EXPECT_EQ(Vec2(wheel("front")->BrakeTorque(), wheel("rear")->BrakeTorque()), Vec2(0, 30000));
        EXPECT_NEAR(rig.transform.Forward().x, 1, 0.01);
        Vec3 axle = wheel("rear")->WorldPose().rotation * Right;
        EXPECT_NEAR(dot(rig.Find("rear")->Child(0).transform.Rotation() * Right, axle), -1, 0.01)
            << "a right wheel's shape faces outwards";
        Release({Key::Up, Key::Right, Key::X});
        rig.Destroy();
    }
}

TEST_F(SceneHelpersTest, TheNotesOfDesignersAreReadAndChangeNothing) {
    Object& street = Thing(R"(<AddLagHelper/><ConvertMaterials weatherMode="SNOW"/>
        <PlacePrefabAsChild placeThisPrefab="cars/pebble" targets="a b"/>
        <SwapOutRandomCarSpecificCar specificCar="a" randomCars="a b" useThisCar="cars/visuals#haulo"/>
        <object name="a"/><object name="b"/>)");
    Pass(1);
    EXPECT_EQ(street.Get<ConvertMaterials>()->weatherMode, MaterialSwap::WeatherMode::SNOW);
    auto& swap = *street.Get<SwapOutRandomCarSpecificCar>();
    EXPECT_TRUE(swap.useThisCar);
    ASSERT_EQ(swap.randomCars.size(), 2u);
    for (auto& car : swap.randomCars) EXPECT_TRUE(car->IsActive() && car->ChildCount() == 0);
}
