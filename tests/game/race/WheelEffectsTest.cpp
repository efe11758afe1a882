#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/render/MeshRenderer.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race/car/Skidmarks.h"
#include "game/race/car/WheelSkid.h"
#include "tests/game/track/OnTrackTest.h"

using enum RoadType::RoadTypes;

class WheelEffectsTest : public OnTrackTest {
protected:
    static WheelSkid& Wheel() { return *Car().wheelSkit[2]; }
    static Particles& Dust(RoadType::RoadTypes ground) {
        return *Wheel().wheelParticles->GetWheelParticleOfType(ground)->metaParticles[0].particle;
    }
    static void Lift() { Car().GetTransform().SetPosition(Car().GetTransform().Position() + Up * 6.0f); }
};

TEST_F(WheelEffectsTest, DustFollowsTheGroundAndStopsAtTheThirdStepInTheAir) {
    Open("offroad2");
    Press();
    Pass(1);
    EXPECT_EQ(Wheel().currentRoadType, DIRT);
    EXPECT_TRUE(Dust(DIRT).emits && !Dust(ASPHALT).emits && !Dust(GRASS).emits);

    Lift();
    Steps(3); // the wheels learn of it as the first one ends
    EXPECT_FALSE(Wheel().IsInAir());
    Steps(1);
    EXPECT_TRUE(Wheel().IsInAir());
    EXPECT_FALSE(Dust(DIRT).emits);
    EXPECT_GT(Dust(DIRT).Count(), 0) << "what is out lives on";
    EXPECT_EQ(Wheel().wheelParticles->GetCurrentSkidMin(), 1);
    Pass(1.5);
    EXPECT_TRUE(!Wheel().IsInAir() && Dust(DIRT).emits);
    Car().ResetParticles();
    EXPECT_EQ(Dust(DIRT).Count(), 0);
}

TEST_F(WheelEffectsTest, NightTintsFromTheLookByDayAndDayBringsItBack) {
    auto& wheel = *Place(R"(<template><object name="wheel"><CarWheelParticles>
        <_wheelParticles roadType="MUD" skidColor="white"><metaParticles particle="white" shadowMaterial="true"/>
          <metaParticles particle="red"/><metaParticles particle="kept" skipVariant="true"/></_wheelParticles></CarWheelParticles>
        <object name="white"><Particles materials="materials/dust#smoke"/></object>
        <object name="red"><Particles materials="materials/dust#smoke"><startColor color="#FF000080"/></Particles></object>
        <object name="kept"><Particles materials="materials/dust#smoke"/></object></object></template>)")
                       .Get<CarWheelParticles>();
    auto of = [&](const char* name) { return wheel.object->Find(name)->Get<Particles>(); };
    AssetPtr<Material> day = of("white")->SharedMaterials()[0];
    CarWheelParticles::wheelParticleShadowColor = Color(0, 0, 0);
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    wheel.OnTrackVariantChanged();
    for (const char* name : {"_Color", "_ColorDark"}) {
        EXPECT_NEAR(of("white")->SharedMaterials()[0]->GetColor(name).g, day->GetColor(name).g * 0.4f, 1e-4f);
        EXPECT_EQ(of("white")->SharedMaterials()[0]->GetColor(name).a, day->GetColor(name).a);
    }
    EXPECT_EQ(of("red")->startColor.color.ToHex(true), "66000080");
    EXPECT_TRUE(of("red")->SharedMaterials()[0] == day && of("kept")->SharedMaterials()[0] == day);

    Track::SetCurrentTrackVariant(TrackVariant::Rain);
    EXPECT_TRUE(of("white")->SharedMaterials()[0] == day);
    EXPECT_EQ(of("red")->startColor.color.ToHex(true), "FF000080");

    wheel.SetRoadType(MUD);
    EXPECT_EQ(wheel.GetCurrentSkidColor(), Color(0, 0, 0)) << "without a track it knows no ground";
}

using SkidmarksTest = EngineTest;

TEST_F(SkidmarksTest, StripsJoinBreakAndOverwriteTheOldest) {
    auto& marks = Object::Create("marks").Add<Skidmarks>();
    const Mesh& mesh = *marks.Get<MeshRenderer>()->SharedMesh();
    auto add = [&](float z, int last, float opacity = 1) {
        return marks.AddSkidMark({0, 0, z}, Up, opacity, last);
    };
    EXPECT_EQ(add(0, -1, 0), -1);
    EXPECT_EQ(add(0, -1), 0);
    EXPECT_EQ(add(0.1f, 0), 0) << "too near";
    EXPECT_EQ(add(0.5f, 0), 1);
    EXPECT_EQ(mesh.vertices[4].position, Vec3(-0.125f, 0.1f, 0));
    EXPECT_EQ(mesh.vertices[7].position, Vec3(0.125f, 0.1f, 0.5f));
    EXPECT_EQ(add(1.5f, 1), 2);
    EXPECT_EQ(mesh.parts[0].count, 12u) << "too far: nothing lies between them";

    int last = 2;
    for (int i = 3; i <= Skidmarks::MAX_MARKS; ++i) last = add(float(i) / 2 + 0.5f, last);
    EXPECT_EQ(last, 0);
    EXPECT_EQ(mesh.vertices[3].position.z, 2048.5f);
    EXPECT_EQ(mesh.parts[0].count, mesh.indices.size());
}

class RaceSoundTest : public WheelEffectsTest {
protected:
    ~RaceSoundTest() override { MVLocalSettings::soundEffectVolume = 1; }

    static DizivuzerSound& Sound() { return *Race().raceSound; }
    static EngineSound& Engine() { return *Sound().object->GetInChildren<EngineSound>(); }
    static AudioSource& Source(const char* name) { return *Sound().object->Find(name)->Get<AudioSource>(); }
};

TEST_F(RaceSoundTest, TheEngineFollowsPedalGearsAndJumps) {
    Open("city0");
    Sound().SetToCarSound("v8");
    Sound().SetToCarSound("steam");
    Frames(1);
    EXPECT_EQ(Engine().engineKey, "v8");
    EXPECT_NEAR(*Engine().currentRpm, Engine().minimumRpm, 400);
    Press();
    Pass(0.4);
    EXPECT_GT(*Engine().currentRpm, Engine().minimumRpm + 1000);
    EXPECT_LT(*Engine().currentRpm, Engine().rpmLimit);

    Sound().ShiftGear();
    Frames(2);
    EXPECT_FALSE(Engine().gasPedal);
    Sound().SetToCarSound("electric"); // while the gears still shift
    Lift();
    Input::Release(0);
    Pass(0.3);
    EXPECT_EQ(*Engine().currentRpm, Engine().rpmLimit);
}

TEST_F(RaceSoundTest, EachGearAndEachImpactIsHeard) {
    Open("city0");
    Sound().SetToCarSound("v8");
    Press();
    for (int frame = 0; frame < 500 && Car().CurrentGear() == 0; ++frame) Frames(1);
    EXPECT_TRUE(Engine().isShifting);

    using enum DizivUzerPhysicProp::ImpactType;
    for (auto [impact, source] : {std::pair(PLASTIC, "ImpactPlastic"),
                                  {WOOD, "ImpactWood"},
                                  {METAL, "ImpactMetal"},
                                  {CAR_CRASH, "ImpactCar"},
                                  {HAY, "ImpactHay"}}) {
        Sound().PlayImpact(impact);
        EXPECT_TRUE(Source(source).IsPlaying()) << source;
    }
}

TEST_F(RaceSoundTest, ADriftIsNotBegunTwiceAndThePauseStopsTheGround) {
    Open("offroad2");
    Sound().PlayDrift(IN_AIR);
    Sound().PlayDrift(DIRT);
    Pass(0.2);
    Sound().PlayDrift(DIRT);
    EXPECT_NEAR(Source("DriftDirt").Position(), 0.2, 0.05);
    EXPECT_TRUE(Source("DriftDirtEnd").IsPlaying() && Source("DriftDirtEnd").Position() == 0);

    for (bool isPaused : {true, false}) {
        Race().SetPause(isPaused);
        Frames(2);
        EXPECT_EQ(Source("Dirt").IsPlaying(), !isPaused);
    }
}

TEST_F(RaceSoundTest, AllIsSilentWhenSoundsAreOff) {
    MVLocalSettings::soundEffectVolume = 0;
    Open("offroad2");
    Press();
    Pass(2);
    Sound().ShiftGear();
    Sound().PlayDrift(DIRT);
    Frames(2);
    Sound().SetDirt(1);
    Sound().SetDrift(1);
    Sound().PlayImpact(DizivUzerPhysicProp::ImpactType::HAY);
    int playing = 0;
    for (auto* source : Sound().object->GetAllInChildren<AudioSource>())
        if (source->IsPlaying()) {
            ++playing;
            EXPECT_EQ(source->volume, 0) << source->object->name;
        }
    EXPECT_GT(playing, 5);
}
