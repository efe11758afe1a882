#include "game/visuals/items/InventoryItems.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/pictures/Sprite.h"
#include "game/data/collections/MVAccessoryManager.h"
#include "game/data/colors/CarColor.h"
#include "game/visuals/decals/DecalHandler.h"
#include "game/visuals/items/CarAccessory_RoofRack.h"
#include "game/visuals/items/CarAccessory_SetAnimationBasedOnSpeed.h"
#include "game/visuals/items/CarAccessory_TiltBasedOnSpeed.h"
#include "tests/game/visuals/CarsTest.h"

class InventoryItemsTest : public CarsTest {
protected:
    const BaseInventoryItem& Item(const std::string& key) {
        auto* item = Hub().mvPlayerinventory->GetAccessory(key);
        if (!item) throw Error("there is no item " + key);
        return *item;
    }
    template <class T> T& Mount(const std::string& key) {
        car = &Spawn();
        car->SetCar(Record({key}));
        return *car->object->GetInChildren<T>();
    }
    Ref<Car3DModel> car;
};

TEST_F(InventoryItemsTest, EveryItemOfTheBackendIsWhole) {
    for (auto& known : Hub().mvAccessoryManager->Accessories()) {
        const BaseInventoryItem& item = Item(known.Key);
        EXPECT_EQ(NameOf(item.itemType), known.Type) << known.Key;
        AssetPtr<Sprite> icon;
        item.GetSpriteIcon([&](auto& sprite) { icon = sprite; });
        Frames(2);
        EXPECT_TRUE(icon) << known.Key;
        if (item.IsAccessory()) EXPECT_TRUE(item.inventoryPrefab.LoadNow()) << known.Key;
        if (auto* sticker = dynamic_cast<const StickerInventoryItem*>(&item))
            EXPECT_TRUE(Hub().decalHandler->GetDecal(sticker->stickerKey)) << known.Key;
        if (auto* paint = dynamic_cast<const ColorInventoryItem*>(&item))
            EXPECT_EQ(known.Key.substr(6),
                      Hub().colorHandler->carColors.at(size_t(paint->colorIndex))->name.substr(12));
    }
}

TEST_F(InventoryItemsTest, TellsItsRarenessAndDivision) {
    EXPECT_EQ(Item("roof_crown01").Rareness(), 5);
    EXPECT_EQ(Item("roof_crown01").RaceGroup(), 12);
    EXPECT_EQ(Item("color_red").RaceGroup(), -1);
    BaseInventoryItem unknown;
    unknown.key = "unheard_of";
    EXPECT_EQ(unknown.Rareness(), 0);
    unknown.SetRareness(2);
    EXPECT_EQ(unknown.Rareness(), 2);
}

TEST_F(InventoryItemsTest, IconsComeOnceForEachWhoAsks) {
    int calls = 0;
    BaseInventoryItem item;
    auto ask = [&] { item.GetSpriteIcon([&](auto&) { ++calls; }); };
    ask();
    Frames(2);
    EXPECT_EQ(calls, 0) << "it has none";
    item.iconAdressablePath.name = "pictures/items/rim01";
    ask(), ask();
    EXPECT_EQ(calls, 0);
    Frames(2);
    EXPECT_EQ(calls, 2);
    ask();
    EXPECT_EQ(calls, 3);
}

TEST_F(InventoryItemsTest, BalloonsTrailBehindAndLuggageLeans) {
    auto& rack = Mount<CarAccessory_RoofRack>("roof_rack01");
    auto& roof = *rack.Get<SkinnedRenderer>();
    Transform& balloons = rack.object->Find("Balloons")->transform;
    float roll = balloons.LocalEuler().z;
    rack.UpdateCarVelocity({0, 0, 0.3f});
    EXPECT_EQ(roof.BlendShape(0), 50) << "it hardly moves";
    for (int i = 0; i < 30; ++i) rack.UpdateCarVelocity({0, 0, 100});
    EXPECT_LT(roof.BlendShape(0), 1);
    EXPECT_NEAR(roof.BlendShape(1), 50, 0.1f);
    EXPECT_NE(balloons.LocalEuler().z, roll);
    EXPECT_FLOAT_EQ(rack.Height(), 0.9f);
}

TEST_F(InventoryItemsTest, AccessoriesFollowTheCar) {
    auto& flag = Mount<CarAccessory_SetAnimationBasedOnSpeed>("antenna_flag01");
    Transform& cloth = flag.object->Find("Flag")->transform;
    car->SetListenForRotation(false);
    flag.UpdateCarVelocity({0, 0, 20});
    Frames(1);
    EXPECT_LT(std::abs(DeltaAngle(0, cloth.LocalEuler().x)), 10) << "it flutters";
    flag.UpdateCarVelocity({0, 0, 0});
    Frames(1);
    EXPECT_LT(DeltaAngle(0, cloth.LocalEuler().x), -20) << "it hangs";

    auto& crown = Mount<CarAccessory_TiltBasedOnSpeed>("roof_crown01");
    car->SetListenForRotation(false);
    for (int i = 0; i < 60; ++i) {
        car->SetCarVelocityAndAcceleration({0, 0, 10}, {0, 0, 0.2f});
        Frames(1);
    }
    float lean = DeltaAngle(0, crown.GetTransform().LocalEuler().x);
    EXPECT_GT(std::abs(lean), 5);
    for (int i = 0; i < 90; ++i) {
        car->SetCarVelocityAndAcceleration({0, 0, 10}, {0, 0, 0});
        Frames(1);
    }
    EXPECT_NEAR(DeltaAngle(0, crown.GetTransform().LocalEuler().x), 0, 0.2f);
}
