#include "engine/files/Json.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/light/Projector.h"
#include "engine/ui/text/Text3D.h"
#include "game/visuals/cars/motion/RotateByAmount2.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "game/visuals/cars/wheels/SuspensionCar.h"
#include "game/visuals/decals/DecalProjector.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "tests/game/visuals/CarsTest.h"
#include <algorithm>
#include <set>

class Car3DModelTest : public CarsTest {
protected:
    static std::string PaintOf(const Car3DModel& car) {
        return car.GetCarBodyRenderer().SharedMaterials().at(0)->GetTexture()->name;
    }
    // The items that are mounted, and the decal and rim that show.
    static std::string WornBy(Car3DModel& car) {
        std::string worn;
        for (auto* item : car.object->GetAllInChildren<BaseCarAccessory>()) worn += item->object->name + " ";
        for (auto* projector : car.object->GetAllInChildren<Projector>())
            worn += projector->GetMaterial()->GetTexture("_ShadowTex")->name + " ";
        return worn + car.carWheels[3]->Child(0).Get<ModularWheel>()->GetRimMesh()->name;
    }
    static size_t PartsOf(const Object& object) {
        size_t count = 1 + object.Components().size();
        for (Object* child : object.Children()) count += PartsOf(*child);
        return count;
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
    record.custom_plate = "<b><i>A";
    car.SetCar(record);
    EXPECT_EQ(car.plates[0]->Characters().size(), 7u) << "no tag is read";
    car.SetCar(Record());
    EXPECT_EQ(car.plates[1]->GetText(), "");
}

TEST_F(Car3DModelTest, IsDressedByTheRulesOfItsItems) {
    struct {
        std::vector<std::string> items;
        std::string paint, worn;
    } cases[] = {
        {{}, "red", "models/wheels#hubcap"},
        {{"color_blue", "color_gold", "no_such_item"}, "blue", "models/wheels#hubcap"},
        {{"roof_rack01", "spoiler01", "roof_crown01"}, "red", "roof_crown01 spoiler01 models/wheels#hubcap"},
        {{"sticker_star_red", "sticker_stripe_white"},
         "red",
         "textures/stickers/stripe models/wheels#hubcap"},
        {{"rim02", "rim03", "plate_custom"}, "red", "models/wheels#rim03"},
    };
    Car3DModel& car = Spawn();
    for (auto& example : cases) {
        car.SetCar(Record(example.items));
        Frames(1);
        EXPECT_EQ(PaintOf(car), "textures/paint/" + example.paint);
        EXPECT_EQ(WornBy(car), example.worn);
    }
    car.SetCar(Record({"roof_crown01", "rim02", "sticker_star_red"}));
    car.AddAccessory("roof_lamp01", true, false);
    car.AddAccessory("color_green");
    car.RemoveAccessory("rim02");
    car.RemoveAccessory("sticker_star_red");
    car.RemoveAccessory("color_green");
    Frames(1);
    EXPECT_EQ(PaintOf(car), "textures/paint/green");
    EXPECT_EQ(WornBy(car), "roof_crown01 models/wheels#hubcap");
    car.RemoveAccessory("roof_rack01");
    Frames(1);
    EXPECT_EQ(WornBy(car), "models/wheels#hubcap") << "whatever sits on the roof goes";
}

TEST_F(Car3DModelTest, HasPlacesOfItsOwnForSomeItems) {
    Car3DModel& car = Spawn();
    Object& roof = *car.GetAccessoryPlacementTransform("roof_pos");
    Object& small = Object::Create("scale_roof_crown01", &roof);
    car.AddAccessory("roof_crown01");
    EXPECT_EQ(small.ChildCount(), 1);
    roof.SetActive(false);
    car.AddAccessory("roof_lamp01");
    Frames(1);
    EXPECT_EQ(car.object->GetAllInChildren<BaseCarAccessory>(true).size(), 0u)
        << "a closed place takes nothing";
}

TEST_F(Car3DModelTest, AHundredChangesLeaveNothingBehind) {
    Car3DModel& car = Spawn();
    const std::vector<std::string> looks[] = {{"color_red", "rim01", "sticker_star_red", "roof_rack01"},
                                              {"color_blue", "rim02", "sticker_flames_green", "spoiler03"}};
    // The layer 20 goes last, as cars share it when none is free.
    for (int i = 0; i < 4; ++i) DecalHandler::GetDecalLayer();
    for (int free : {21, 22, 23, 20}) DecalHandler::ReturnDecalLayer(free);
    car.SetCar(Record(looks[0]));
    Frames(2);
    size_t parts = PartsOf(*car.object);
    for (int i = 1; i <= 100; ++i) {
        car.SetCar(Record(looks[i % 2]));
        if (i % 10 == 0) Frames(1);
    }
    EXPECT_EQ(PartsOf(*car.object), parts);
    int layer = car.GetCarBodyRenderer().object->layer;
    car.object->DestroyNow();
    std::set<int> free;
    for (int i = 0; i < 4; ++i) free.insert(DecalHandler::GetDecalLayer());
    EXPECT_EQ(free.size(), 4u);
    for (int each : free) DecalHandler::ReturnDecalLayer(each);
    EXPECT_GE(layer, 20);
}

TEST_F(Car3DModelTest, CarsWithStickersHaveLayersOfTheirOwn) {
    std::vector<int> layers;
    for (int i = 0; i < 5; ++i) {
        Car3DModel& car = Spawn();
        car.SetCar(Record({"sticker_flames_green"}));
        layers.push_back(car.GetCarBodyRenderer().object->layer);
        for (auto* projector : car.object->GetAllInChildren<Projector>()) {
            EXPECT_EQ(projector->ignoredLayers, ~(1u << layers.back()));
            bool isLeft = projector->Get<DecalProjector>()->placement == Decal::DecalPlacement::LEFT;
            EXPECT_EQ(projector->aspectRatio, isLeft ? -3 : 3);
        }
    }
    std::ranges::sort(layers);
    EXPECT_EQ(layers, (std::vector{20, 20, 21, 22, 23}));
}

TEST_F(Car3DModelTest, EveryCarOfOtherPlayersIsFinished) {
    Json players = *Json::Parse(Assets::Read("backend/players.json"));
    int count = 0;
    for (auto& friendOfOurs : players["friends"].Items())
        for (auto& owned : friendOfOurs["cars"].Items()) {
            CarData record = Record({}, *owned["color"].Text());
            record.UniqueCarKey = *owned["unicar"].Text();
            for (auto& item : owned["accessories"].Items()) record.accessories.push_back(*item.Text());
            auto model = Hub().mvCarhandler->Get3DModelRefrence(record).LoadNow();
            Car3DModel& car = *model->Instantiate().Get<Car3DModel>();
            car.SetCar(record);
            size_t mounted = 0;
            for (auto& key : record.accessories)
                mounted += Hub().mvPlayerinventory->GetAccessory(key)->IsAccessory();
            EXPECT_EQ(car.object->GetAllInChildren<BaseCarAccessory>().size(), mounted);
            ++count;
        }
    EXPECT_GT(count, 3);
}

TEST_F(Car3DModelTest, TurnsIntoAGhostAndIntoOneColour) {
    Car3DModel &ghost = Spawn(), &shape = Spawn();
    ghost.SetCar(Record({"roof_crown01", "sticker_star_red"}));
    auto look = [](const char* part) {
        return Assets::Load<Material>(std::string("materials/ghost#") + part);
    };
    ghost.SetGhostColor(look("CarColor"), look("Details"), look("Glass"), look("Accessories"),
                        look("wheels"));
    for (auto* renderer : ghost.object->GetAllInChildren<Renderer>())
        for (auto& material : renderer->SharedMaterials())
            if (renderer->IsEnabled())
                EXPECT_NE(material->shader->name.find("ghost"), std::string::npos)
                    << renderer->object->name << " " << material->name;
    EXPECT_EQ(PaintOf(ghost), "textures/paint/red");

    shape.SetCar(Record());
    shape.OverrideMaterialsToColor(Color(0, 0, 1));
    EXPECT_FALSE(shape.plates[0]->object->IsActiveInScene());
    EXPECT_EQ(shape.GetCarBodyRenderer().SharedMaterials()[1]->GetColor(), Color(0, 0, 1));
    EXPECT_EQ(shape.GetCarBodyRenderer().SharedMaterials()[2]->GetColor(), Color(0, 0, 1, 0.6f));
}

TEST_F(Car3DModelTest, MovesAndComesToRestAsItStood) {
    Car3DModel& car = Spawn();
    Transform& body = car.GetCarBodyRenderer().GetTransform();
    car.CarShake(0.5f, 0);
    car.CarJump(false);
    car.AddRotationToWheels(10);
    Pass(0.1);
    EXPECT_GT(body.LocalPosition().y, 3);
    EXPECT_NE(body.LocalRotation(), NoRotation);
    EXPECT_NE(car.carWheels[0]->transform.LocalRotation(), NoRotation);
    car.RemoveRotationFromWheels();
    Pass(1);
    EXPECT_EQ(body.LocalPosition(), Vec3(0));
    EXPECT_LT(AngleBetween(body.LocalRotation(), NoRotation), 0.1f);
    EXPECT_FALSE(car.carWheels[0]->Get<RotateByAmount2>());
    EXPECT_EQ(car.carWheels[0]->transform.LocalRotation(), NoRotation);
}

TEST_F(Car3DModelTest, StandsOnItsSprings) {
    Object& ground = Object::Create("ground");
    ground.Add<BoxCollider>().SetBox({0, -0.5f, 0}, {50, 1, 50});
    Object& place = Object::Create("place");
    Car3DModel& car = *Assets::Load<Template>("cars/overland")->Instantiate(&place).Get<Car3DModel>();
    car.SetCar(Record());
    car.AddSuspensionPhysics();
    Pass(3);
    Vec3 wheel = car.carWheels[0]->transform.Position();
    EXPECT_NEAR(wheel.y, car.WheelSize() * 0.005f, 0.06f) << "it stands on the ground";
    EXPECT_NEAR(car.GetTransform().Position().y, 0, 0.12f);
    EXPECT_GT(car.GetTransform().Up().y, 0.999f);
    EXPECT_TRUE(car.object->GetInParents<SuspensionCar>());
}
