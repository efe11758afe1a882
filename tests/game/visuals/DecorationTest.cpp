#include "engine/core/Device.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/light/Light.h"
#include "engine/scene/assets/Assets.h"
#include "engine/splines/SplineFollower.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/TextLabel.h"
#include "game/data/races/Track.h"
#include "tests/EngineTest.h"

class DecorationTest : public EngineTest {
protected:
    DecorationTest() { Device::Info().memoryMegabytes = 8000; }
    ~DecorationTest() override {
        Device::Info().memoryMegabytes = memory;
        Track::currentTrackVariant = TrackVariant::Normal;
    }

    Object& Thing(const std::string& content) {
        return Place(R"(<template><object name="thing">)" + content + "</object></template>");
    }
    // Its cars drive 16 m a second.
    Object& Traffic(const std::string& length, const std::string& values) {
        return Thing(R"(<Spline points="0 0 0 | 0 0 )" + length + R"("/>
            <CarFollowNetworkSpawner carChild="car" )" +
                     values + R"(/>
            <object name="car" active="false">
              <SplineFollower spline="thing" enabled="false" movesItself="true" loops="false" speed="16"/>
              <CarFollowNetwork _carFollowNetworkSpawner="thing" speedCurve="0 1"/></object>)");
    }
    static std::vector<SplineFollower*> Cars(Object& traffic) {
        return traffic.GetAllInChildren<SplineFollower>();
    }

private:
    const int memory = Device::Info().memoryMegabytes;
};

TEST_F(DecorationTest, TrafficKeepsToItsTimeGridAndUsesItsCarsAgain) {
    Object& traffic = Traffic("4", R"(spawnCarEveryXSecond="1" randomWait="0.2" startDelay="0.5")");
    Frames(1);
    double start = Clock::Time();
    for (int car = 1; car <= 100; ++car) {
        for (int frames = 0; frames < 200 && Cars(traffic).empty(); ++frames) Frames(1);
        ASSERT_NEAR(Clock::Time() - start, 0.5 + car, 0.22) << car;
        ASSERT_LT(Cars(traffic).at(0)->Percent(), 0.1);
        Pass(0.4);
    }
    EXPECT_EQ(traffic.ChildCount(), 2); // one, and what it was copied from
}

TEST_F(DecorationTest, SmallDevicesHaveHalfTheTraffic) {
    Device::Info().memoryMegabytes = 2000;
    Object& traffic = Traffic("1600", R"(spawnCarEveryXSecond="1" maxCars="5" preSpawnAt="0.9")");
    Pass(5);
    ASSERT_EQ(Cars(traffic).size(), 2u);
    SplineFollower& first = *Cars(traffic)[0];
    EXPECT_EQ(first.object->name, "thing_0.9");
    EXPECT_NEAR(first.Percent(), 0.95, 0.001);
    Pass(6);
    EXPECT_EQ(first.object->name, "thing");
    EXPECT_LT(first.Percent(), 0.03);
}

TEST_F(DecorationTest, AnAircraftWaitsAtItsStopPointAndFliesAgainAndAgain) {
    Object& sky = Thing(R"(<object name="end" pos="100 0 0"/><object name="plane">
        <MovePlaneAlongAxis endPosition="end" stopPoint="0.3" canMove="false" randomThreshold="0"/></object>)");
    Object& plane = *sky.Find("plane");
    auto x = [&] { return plane.transform.Position().x; };
    Pass(9.9); // its first roll has no chance
    EXPECT_EQ(x(), 0);
    Pass(60); // the eleventh cannot miss
    EXPECT_NEAR(x(), 30.2, 0.2);
    plane.Operate("ForceMovement");
    int flights = 0;
    for (int frame = 0; frame < 100 * 60; ++frame) {
        float before = x();
        Frames(1);
        flights += before > 99 && x() == 0;
    }
    EXPECT_GE(flights, 2);
}

TEST_F(DecorationTest, GaragesAreSwitchedAroundAndTellTheirLevel) {
    Object& thing =
        Thing(R"(<GarageSwitcher levelObject="thing" garageBackgroundModels="../../tests/gallery/garage_1
        ../../tests/gallery/garage_12"/><object name="level-text"><Text3D/></object>)");
    auto levelAfter = [&](Key key) {
        Input::PressKey(key);
        Input::ReleaseKey(key);
        Frames(2);
        return thing.Find("level-text")->Get<TextLabel>()->GetText();
    };
    EXPECT_EQ(levelAfter(Key::Space), "1");
    EXPECT_EQ(levelAfter(Key::Left), "12");
    EXPECT_FALSE(thing.Find("garage_1")->IsActive());
    EXPECT_TRUE(thing.Find("garage_12")->IsActive());
    EXPECT_EQ(levelAfter(Key::Right), "1");
}

TEST_F(DecorationTest, TreeLinesSetOffOneAfterTheOtherAndComeRound) {
    Object& thing = Thing(R"(<TreeLine treeline1="a" treeline2="b" treeline3="c"/>
        <object name="a" active="false" pos="0 0 1"><LoopMovement _speed="0 0 -10" _loopPosition="0 0 29"/></object>
        <object name="b" active="false"/><object name="c" active="false"/>)");
    Pass(4);
    EXPECT_NEAR(thing.Find("a")->transform.Position().z, -9, 0.5);
    EXPECT_TRUE(thing.Find("b")->IsActive());
    EXPECT_FALSE(thing.Find("c")->IsActive());
    Pass(0.7);
    EXPECT_TRUE(thing.Find("c")->IsActive());
}

TEST_F(DecorationTest, TheRoadsideShrinksAwayByFramesAndComesBack) {
    Object& thing = Thing(R"(<MeshRenderer materials="materials/scenery"/><object name="tree" pos="3 1 -5"/>
        <RacePositionMovementManager road="thing" themePrefabs="tree" themeOffset="-1" roadSpeed="2" shouldMove="true"/>)");
    Transform& tree = thing.Find("tree")->transform;
    Frames(47);
    EXPECT_NEAR(tree.Scale().x, 0.2, 1e-4);
    EXPECT_NEAR(tree.Position().y, 0.2, 1e-4);
    Frames(14);
    EXPECT_EQ(tree.Position(), Vec3(3, 1, 0));
    EXPECT_NEAR(thing.Get<Renderer>()->OwnMaterial()->GetTextureOffset("_MainTex").y, 2 * 61 / 60.0, 1e-3);
}

TEST_F(DecorationTest, ALightFlickersWithinItsBoundsAlsoWithoutATime) {
    for (std::string time : {"0", "0.2"}) {
        Object& thing = Thing(R"(<Light kind="Point" range="5"/><OrganicLight light="thing" minimumRange="4"
            maximumRange="6" maximumPositionOffset="1 2 0" lerpTime=")" +
                              time + R"("/>)");
        std::set<float> ranges;
        for (int frame = 0; frame < 60; ++frame) {
            Frames(1);
            ranges.insert(thing.Get<Light>()->range);
            Vec3 place = thing.transform.Position();
            ASSERT_NEAR(place.y, 2 * place.x, 1e-4);
            ASSERT_NEAR(thing.Get<Light>()->range, 5, 1);
        }
        EXPECT_GT(ranges.size(), 20u);
    }
}

TEST_F(DecorationTest, SwitchedPicturesLeaveTheSharedMeshAlone) {
    auto mesh = MakeAsset<Mesh>();
    mesh->vertices = {{.uv = {0, 0}, .uv1 = {1, 1}, .uv2 = {2, 2}}};
    auto& renderer = *Thing("<SkinnedRenderer/><SwitchUVMap/>").Get<SkinnedRenderer>();
    renderer.SetMesh(mesh);
    Pass(1);
    for (float shown : {0, 1, 2, 1}) {
        EXPECT_EQ(renderer.SharedMesh()->vertices[0].uv.x, shown);
        Pass(2);
    }
    EXPECT_EQ(mesh->vertices[0].uv.x, 0);
}

TEST_F(DecorationTest, CloudsAreFainterAtNightOnly) {
    for (auto [variant, alpha] : {std::pair(TrackVariant::Normal, 1.0f), {TrackVariant::Night, 0.3f}}) {
        Track::currentTrackVariant = variant;
        Object& clouds = Thing(R"(<MeshRenderer materials="materials/lobby#clouds"/>
            <CloudCylinder makeMoreTransparentDuringNight="true"/>)");
        Frames(1);
        EXPECT_FLOAT_EQ(clouds.Get<Renderer>()->SharedMaterials()[0]->GetColor().a, alpha);
    }
}

TEST_F(DecorationTest, RotatorsHeedTheTimeScaleEachInTheirWay) {
    Clock::SetTimeScale(0.5f);
    const std::pair<const char*, float> degreesASecond[] = {
        {"<RotateObject/>", 20},
        {R"(<Airplane_propeller rotationSpeed="100"/>)", 25},
        {R"(<RotateByAmount2 rotateAmount="0 1 0"/>)", 40},
        {R"(<RotateByAmount2 rotateAmount="0 1 0" _ignoreTimeScale="true"/>)", 80}};
    for (auto [rotator, degrees] : degreesASecond) {
        Object& thing = Thing(rotator);
        Pass(1);
        EXPECT_NEAR(AngleBetween(thing.transform.Rotation(), NoRotation), degrees, 0.1) << rotator;
    }
}

TEST_F(DecorationTest, ATurnIsRepeatedOnlyWhenThatIsAllowed) {
    Object& thing = Thing(R"(<RandomIntervalRotation minRandomTime="1" maxRandomTime="1" rotationTime="1"
        degreesToRotateY="30"><OnRotatedDegrees call="thing.RandomRotation"/></RandomIntervalRotation>)");
    Pass(6);
    EXPECT_NEAR(thing.transform.LocalEuler().y, 30, 0.1);
    thing.Operate("EnableRotation");
    Pass(4.5);
    EXPECT_NEAR(thing.transform.LocalEuler().y, 90, 0.1);
}

TEST_F(DecorationTest, AModelIsFittedIntoTheRoomOfAnother) {
    Object& thing = Thing(R"(<AlignTargetWithReference reference="a" target="b"/>
        <object name="a" pos="4 5 6" rot="0 180 0" scale="0.02"><MeshRenderer mesh="models/lobby/craft#boat"/></object>
        <object name="b" scale="3"><MeshRenderer mesh="models/lobby/craft#balloon"/></object>)");
    thing.Operate("AlignObjects");
    Bounds a = thing.Find("a")->Get<Renderer>()->WorldBounds(),
           b = thing.Find("b")->Get<Renderer>()->WorldBounds();
    EXPECT_LT(glm::distance(a.Min(), b.Min()) + glm::distance(a.Max(), b.Max()), 1e-3);
}
