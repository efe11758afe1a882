#include "engine/animation/Animator.h"
#include "engine/physics/Collision.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/light/Light.h"
#include "game/track/props/lights/RaceObjectLightsChange.h"
#include "game/track/props/loose/DestructibleObject.h"
#include "game/track/props/moving/LinearMovement.h"
#include "game/track/props/reacting/CarTriggerEffect.h"
#include "game/visuals/lights/LightGlow.h"
#include "tests/game/race/driving/TrialTest.h"
#include <glm/geometric.hpp>

class LivelyPropsTest : public TrialTest {
protected:
    Object& Prop(const std::string& content) {
        Object& prop = Place("<template><object name='prop'>" + content + "</object></template>");
        Frames(1);
        return prop;
    }
    static Object& Named(const char* name) { return *Object::FindAnywhere(name); }
};

TEST_F(LivelyPropsTest, OnlyTheCarsBodyRaisesTriggers) {
    Object& prop = Prop(R"(<CarTriggerEffect/>
        <object name="Body" tag="Player" layer="CarBody"/><object name="Wheel" tag="Player" layer="CarBody"/>
        <object name="LooseBody" layer="CarBody"/><object name="OtherBody" tag="Player"/>)");
    auto& trigger = *prop.Get<CarTriggerEffect>();
    int raised = 0;
    trigger.onCarEnter.Add([&] { ++raised; });
    for (Object* other : prop.Children()) trigger.OnTriggerEnter(*other);
    EXPECT_EQ(raised, 1);
    trigger.DisableAllTriggers();
    trigger.OnTriggerEnter(prop.Child(0));
    EXPECT_EQ(raised, 1);
}

TEST_F(LivelyPropsTest, AnAnimationThatFailedGrowsLikelierAndEachTryBlocksTheNext) {
    Object& prop =
        Prop(R"(<Animator clips="animations/track#StartUp animations/track#Hop" playsAtStart="false"/>
        <CarTriggerAnimation animator="."><animationTriggers trigger="Hop" probability="0" addToProbability="1"/>
        <animationTriggers trigger="StartUp"/></CarTriggerAnimation><object name="Ring"/>)");
    std::string played;
    for (double wait : {1.0, 0.6, 1.6, 1.6, 1.6}) {
        prop.Operate("TriggerAnimation");
        played += std::string(prop.Get<Animator>()->State()) + ",";
        Pass(wait);
    }
    EXPECT_EQ(played, ",,Hop,StartUp,StartUp,");
}

TEST_F(LivelyPropsTest, HitsBreakOffAsManyPartsAsTheyDoDamage) {
    std::string parts, names;
    for (int i = 0; i < 10; ++i) {
        parts +=
            "<object name='p" + std::to_string(i) + "'><MeshRenderer mesh='models/special#box'/></object>";
        names += " p" + std::to_string(i);
    }
    Object& prop = Prop(
        "<DestructibleObject shouldCheckForCollisions='true' fragmentDurability='0 0.5' seperateParts='" +
        names + "'/>" + parts);
    auto& thing = *prop.Get<DestructibleObject>();
    Object& other = Object::Create("other");
    auto hit = [&](const char* tag, float speed) {
        other.tag = tag;
        thing.OnCollisionEnter({.object = &other, .relativeVelocity = Right * speed});
        return prop.ChildCount();
    };
    EXPECT_EQ((std::vector{hit("RaceRoad", 50), hit("Barrier", 20), hit("", 1), hit("", 38)}),
              (std::vector{10, 8, 7, 0}));
    EXPECT_EQ(thing.GetDestructionProgress(), 1);
    EXPECT_EQ(Named("fragment_parent_prop").ChildCount(), 10);
    Pass(7.2);
    EXPECT_EQ(Named("fragment_parent_prop").ChildCount(), 0);
    EXPECT_EQ(Prop("<DestructibleObject/>").Get<DestructibleObject>()->GetDestructionProgress(), 0);
}

TEST_F(LivelyPropsTest, ATimedLampRunsAtTheSquareOfTheTimeScale) {
    auto& lamp = *Prop("<LightGlow lightMode='timed' onTime='1' offTime='1'/>").Get<LightGlow>();
    Clock::SetTimeScale(1.5f);
    int switches = 0;
    for (double end = Clock::RealSeconds() + 4.7; Clock::RealSeconds() < end;) {
        bool wasOn = lamp.Status() <= LightGlow::LightStatus::On;
        Frames(1);
        switches += wasOn != (lamp.Status() <= LightGlow::LightStatus::On);
    }
    Clock::SetTimeScale(1);
    EXPECT_EQ(switches, 10);
}

TEST_F(LivelyPropsTest, AKilledLampTellsOfItInWhateverStateItWas) {
    for (double offSince : {-1.0, 0.0, 1.0}) {
        Object& prop = Prop("<LightGlow lightMode='flicker' flickerCheckInterval='2'/><object><Light "
                            "kind='Point'/></object>");
        auto& lamp = *prop.Get<LightGlow>();
        if (offSince >= 0) lamp.TurnOff();
        if (offSince > 0) Pass(offSince);
        int told = 0;
        lamp.KillLight([&] { ++told; });
        Pass(6);
        EXPECT_EQ(told, 1) << offSince;
        EXPECT_FALSE(prop.GetInChildren<Light>());
    }
}

TEST_F(LivelyPropsTest, ChaseLightsWrapWithAnyOffset) {
    std::string lamps;
    for (char name : std::string("abcde"))
        lamps += std::string("<object name='") + name + "'><LightGlow isOnFromBeginning='false'/></object>";
    Object& prop =
        Prop("<SequentialLightsController lights='a b c d e' isReversed='true' multipleLightsOffset='-12'/>" +
             lamps);
    std::string lit;
    Pass(0.25);
    for (int step = 0; step < 3; ++step, lit += " ") {
        Pass(0.52);
        for (Object* lamp : prop.Children())
            if (lamp->Get<LightGlow>()->Status() == LightGlow::LightStatus::On) lit += lamp->name;
    }
    EXPECT_EQ(lit, "be ad ce ");
}

TEST_F(LivelyPropsTest, TrafficLightsGoThroughTheirPhases) {
    Object& prop = Prop("<instance template='tracks/props/lights/traffic_light'/>");
    auto& lights = *prop.GetInChildren<RaceObjectLightsChange>();
    std::string seen, last;
    lights.OnLightsGreen.Add([&] { seen += "go:"; });
    lights.OnLightsRed.Add([&] { seen += "stop:"; });
    for (int frame = 0; frame < 9 * 60; ++frame, Frames(1)) {
        std::string lit;
        for (Object* lamp : Named("Lamps").Children())
            lit += lamp->Get<Renderer>()->SharedMaterials()[0]->name[0];
        if (std::exchange(last, lit) != lit) seen += lit + " ";
    }
    EXPECT_EQ(seen, "roo ryo go:oog oyo stop:roo ");
}

TEST(LinearMovement, TheShareRisesToTheMeasuringPointFromEitherEndAndAcrossTheLine) {
    struct Case {
        LinearMovement::Stretch stretch;
        float car;
        bool isReversed;
        float share; // -1: outside
    };
    for (Case test : {Case{{0.2f, 0.6f, 0.3f}, 0.25f, false, 0.5f},
                      {{0.2f, 0.6f, 0.3f}, 0.5f, true, 1 / 3.0f},
                      {{0.2f, 0.6f, 0.3f}, 0.7f, false, -1},
                      {{0.2f, 0.6f, 0.2f}, 0.21f, false, 1},
                      {{0.4f, 0.4f, 0.4f}, 0.5f, false, -1},
                      {{0.9f, 0.2f, 0.1f}, 0.95f, false, 0.25f},
                      {{0.9f, 0.2f, 0.1f}, 0.05f, false, 0.75f},
                      {{0.9f, 0.2f, 0.1f}, 0.15f, true, 0.5f},
                      {{0.9f, 0.2f, 0.1f}, 0.5f, true, -1}})
        EXPECT_NEAR(test.stretch.ShareAt(test.car, test.isReversed).value_or(-1), test.share, 1e-4f)
            << test.car;
}

// A rule that finds no place leaves its prop out without a word.
TEST_F(LivelyPropsTest, EachFindsItsPlaceOnItsTrack) {
    const std::pair<const char*, std::vector<const char*>> tracks[] = {
        {"city0",
         {"Baggage", "TrafficLight", "Crossing", "BusStop", "Crane", "Birds", "Stand", "fire_hydrant"}},
        {"offroad2", {"Railway", "Show", "Searchlight", "Windsock", "Birds", "hay_bale"}},
        {"sport0", {"Chase", "PitLight", "Television", "LapClock", "Searchlight", "Windsock", "Rescue"}}};
    for (auto& [track, props] : tracks) {
        Trial trial(Trial::RaceOn(track), Starter);
        for (const char* name : props) EXPECT_TRUE(Object::FindAnywhere(name)) << track << " " << name;
    }
}

TEST_F(LivelyPropsTest, AnotherTrackLeavesTheCarAsItWas) {
    Trial trial(Trial::RaceOn("offroad2"), {56, 45, 23, "longhaul"});
    Thumb thumb(Habits::Skilled());
    ASSERT_TRUE(DriveUntil(thumb, [] { return !Body().UsesGravity(); }));
    Race().ChangeLevel(1);
    Frames(2);
    EXPECT_TRUE(Body().UsesGravity());
    EXPECT_EQ(Driven().m_WheelColliders[0]->Radius(), 0.3f);
}

TEST_F(LivelyPropsTest, TheCircuitFilmsTheCarTurnsItsClockAndCelebratesTheLastLap) {
    Trial trial(Trial::RaceOn("sport0", 2), Starter);
    Camera& lens = *Named("Lens").Get<Camera>();
    Transform& hand = Named("LapClock").Child(0).transform;
    auto& sock = *Named("Sock").Get<SkinnedRenderer>();
    Thumb thumb(Habits::Skilled());
    ASSERT_TRUE(DriveUntil(thumb, [&] { return lens.IsEnabled(); }));
    DriveFor(thumb, 0.5f);
    Vec3 seen = lens.ToViewport(Driven().GetTransform().Position());
    EXPECT_LT(glm::distance(Vec2(seen), Vec2(0.5f)), 0.1f);

    float turned = 0, backwards = 0, yaw = hand.EulerAngles().y, slackest = 100;
    for (float from = Race().laps.GetTotalRounds(); Race().laps.GetTotalRounds() < from + 1;) {
        if (Race().laps.GetTotalRounds() < 0.98f) ASSERT_FALSE(Object::FindAnywhere("Fireworks"));
        ASSERT_TRUE(DriveFor(thumb, 0.2f));
        float step = DeltaAngle(yaw, hand.EulerAngles().y);
        yaw += step;
        turned -= step;
        backwards = std::max(backwards, step);
        slackest = std::min(slackest, sock.BlendShape(0));
    }
    EXPECT_NEAR(turned, 360, 10);
    EXPECT_LT(backwards, 0.01f);
    EXPECT_LT(slackest, 20);
    EXPECT_TRUE(Object::FindAnywhere("Fireworks"));
}

TEST_F(LivelyPropsTest, TheDesertsTrainRunsEachLapAndItsJumpChangesALongCarForAWhile) {
    Trial trial(Trial::RaceOn("offroad2", 2), {56, 45, 23, "longhaul"});
    Transform& train = Named("Train").transform;
    const WheelCollider& wheel = *Driven().m_WheelColliders[3];
    Thumb thumb(Habits::Skilled());
    EXPECT_TRUE(DriveUntil(
        thumb, [&] { return Race().laps.GetTotalRounds() > 0.5f && train.LocalPosition().x < -20; }));
    EXPECT_TRUE(DriveUntil(thumb, [] { return !Body().UsesGravity(); }));
    EXPECT_FLOAT_EQ(wheel.Radius(), 0.45f);
    EXPECT_TRUE(DriveUntil(thumb, [&] { return train.LocalPosition().x > 18; }));
    EXPECT_TRUE(Body().UsesGravity());
    EXPECT_TRUE(DriveUntil(thumb, [&] { return train.LocalPosition().x < -20; }));
    EXPECT_FLOAT_EQ(wheel.Radius(), 0.3f);
}
