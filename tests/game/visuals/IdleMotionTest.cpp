#include "engine/render/MeshRenderer.h"
#include "game/data/colors/CarColor.h"
#include "game/visuals/cars/motion/CarShake.h"
#include "tests/game/visuals/CarsTest.h"

class IdleMotionTest : public CarsTest {
protected:
    Object& Thing(const std::string& content) {
        return Place(R"(<template><object id="thing">)" + content + "</object></template>");
    }
};

TEST_F(IdleMotionTest, AShakeIsUsedUpAndLeavesTheLastAngles) {
    Object& thing = Thing(R"(<CarShake2 shake="1" shakeAmount="3" decreaseFactor="2"/>)");
    Pass(0.6);
    Vec3 angles = thing.transform.LocalEuler();
    EXPECT_NEAR(angles.y, 210, 3.01);
    EXPECT_EQ(thing.Get<CarShake>()->shake, 0);
    Pass(0.2);
    EXPECT_EQ(thing.transform.LocalEuler(), angles);
}

TEST_F(IdleMotionTest, AnAxleFlexesTwiceAsMuchUpwardsAndOnlyWithinItsBounds) {
    Object& thing = Thing(R"(<object id="l" pos="-1 0 0"/><object id="r" pos="1 0 0"/>
        <object id="rig"><CarRig_Suspension fl="l" fr="r"/></object>)");
    Frames(1);
    for (auto [height, roll] : {std::pair(-0.1f, 8.0f), {0.1f, -16.0f}, {0.5f, -16.0f}}) {
        thing.Find("rig")->transform.SetLocalPosition(Up * height);
        Frames(1);
        EXPECT_NEAR(DeltaAngle(0, thing.Find("l")->transform.EulerAngles().z), roll, 0.01) << height;
        EXPECT_NEAR(DeltaAngle(0, thing.Find("r")->transform.EulerAngles().z), -roll, 0.01) << height;
    }
    EXPECT_EQ(thing.Find("r")->transform.Position(), Vec3(1, 0.1f, 0));
}

TEST_F(IdleMotionTest, AMoverGoesByFramesOrFollowsOthers) {
    Object& thing = Thing(R"(<object id="guide" pos="0 2 0" rot="0 40 0"/>
        <object id="free" rot="0 90 0"><MoveRotateByAmount moveAmount="0 0 1"/></object>
        <object id="led" pos="5 0 0"><MoveRotateByAmount moveByTransform="guide" rotateByTransform="guide"/></object>)");
    Frames(3);
    EXPECT_NEAR(thing.Find("free")->transform.Position().x, 3, 1e-4);
    EXPECT_EQ(thing.Find("led")->transform.Position(), Vec3(5, 2, 0));
    EXPECT_NEAR(thing.Find("led")->transform.EulerAngles().y, 40, 1e-3);
}

TEST_F(IdleMotionTest, AFixedColourBeyondThePaletteWrapsRound) {
    auto& palette = Hub().colorHandler->carColors;
    Object& car = Place(R"(<template><instance template="cars/pebble"><CarRandomColor fixedColor=")" +
                        std::to_string(palette.size() + 2) + R"("/></instance></template>)");
    Frames(2);
    auto& paint = car.Get<Car3DModel>()->GetCarBodyRenderer().SharedMaterials().at(0);
    EXPECT_EQ(paint->GetTexture(), palette.at(2)->carColorTexture);
}

TEST_F(IdleMotionTest, ChildrenOfOneColourShareTheirMaterial) {
    std::string mesh = R"(<MeshRenderer materials="materials/scenery"/>)";
    Object& thing =
        Thing(R"(<AssignRandomColorToChildren colors="#FF0000"/><object id="a">)" + mesh +
              R"(</object><object id="b">)" + mesh + R"(<object id="c">)" + mesh + "</object></object>");
    auto part = [&](const char* path) { return thing.Find(path)->Get<MeshRenderer>(); };
    EXPECT_EQ(part("a")->SharedMaterials(), part("b")->SharedMaterials());
    EXPECT_NE(part("a")->SharedMaterials(), part("b/c")->SharedMaterials());
    EXPECT_EQ(part("b/c")->overrides.GetColor("_Color"), Color(1, 0, 0));
}
