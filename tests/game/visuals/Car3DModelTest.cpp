#include "engine/render/SkinnedRenderer.h"
#include "engine/ui/text/Text3D.h"
#include "game/visuals/cars/ModularWheel.h"
#include "tests/game/visuals/CarsTest.h"

class Car3DModelTest : public CarsTest {
protected:
    static std::string PaintOf(const Car3DModel& car) {
        return car.GetCarBodyRenderer().SharedMaterials().at(0)->GetTexture()->name;
    }
};

TEST_F(Car3DModelTest, IsPaintedInTheNearestColourOfItsPalette) {
    Car3DModel &red = Spawn(), &blue = Spawn();
    red.SetCar(Record({}, "D9202F"));
    blue.SetCar(Record({}, "3377EE"));
    EXPECT_EQ(PaintOf(red), "textures/paint/red");
    EXPECT_EQ(PaintOf(blue), "textures/paint/blue");
    red.SetCar(Record({}, ""));
    EXPECT_EQ(PaintOf(red), "textures/paint/white");
}

TEST_F(Car3DModelTest, HasAWheelInEachSlotBeforeItStarts) {
    Car3DModel& car = Spawn();
    car.SetCar(Record());
    for (size_t i = 0; i < 4; ++i) {
        Object& slot = *car.carWheels[i];
        auto* wheel = slot.Child(0).Get<ModularWheel>();
        ASSERT_TRUE(wheel);
        EXPECT_FALSE(slot.Get<Renderer>()->IsEnabled());
        EXPECT_NEAR(wheel->skinnedMeshRenderer->WorldBounds().Size().y, car.WheelSize() * 0.01f, 0.01f);
        // The rim shows outwards, and the tread points forward on both sides.
        bool isRight = slot.transform.LocalPosition().x > 0;
        EXPECT_NEAR(slot.Child(0).transform.Right().x, isRight ? 1 : -1, 0.01f);
        EXPECT_EQ(wheel->skinnedMeshRenderer->SharedMaterials()[0]->GetFloat("_isFlipped"), isRight ? 1 : 0);
    }
    Frames(2);
    EXPECT_EQ(car.carWheels[0]->ChildCount(), 1);
}

TEST_F(Car3DModelTest, ShowsItsPlate) {
    Car3DModel& car = Spawn();
    auto record = Record();
    record.custom_plate = "PIP 1";
    car.SetCar(record);
    EXPECT_EQ(car.plates[0]->GetText(), "PIP 1");
    car.SetCar(Record());
    EXPECT_EQ(car.plates[1]->GetText(), "");
}
