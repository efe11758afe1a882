#include "engine/render/SpriteRenderer.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text3D.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/GenericReward.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/progression/toolbox/GenericRewardViewer.h"
#include "game/shop/MVShop.h"
#include "game/shop/ShopArt.h"
#include "game/shop/buttons/ShopButtonBundle.h"
#include "game/shop/buttons/ShopButtonParts.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/items/ItemLook.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "tests/game/progression/toolbox/ToolboxTest.h"

class ShopButtonTest : public ToolboxTest {
protected:
    template <class T> T& Put(const std::string& name, Vec2 at) {
        Object& made = Assets::Load<Template>(name)->Instantiate(&screen);
        made.GetRect().SetAnchoredPosition(at);
        return *made.Get<T>();
    }
    static const BaseInventoryItem& Crown() {
        return *MVManagers::instance->mvPlayerinventory->GetAccessory("roof_crown01");
    }

    Object& screen =
        Place(R"(<template><object name="Shelf" anchor="center"><Canvas order="20"/><CanvasScaler/>
        <Image color="deep"/></object></template>)");
};

TEST_F(ShopButtonTest, CardsShowTheirOfferAndThatItWasBought) {
    auto& pack = Put<ShopButton>("shop/short", {-240, 380});
    pack.itemImage->SetSprite(ShopArt::Get()->greensSprites.at(2));
    pack.prizeText->SetText("<sprite=11>150");
    pack.SetAmountTexts(14000);
    pack.SetXValue(2);
    EXPECT_TRUE(Texts(*pack.object).starts_with("x14,000|"));
    EXPECT_TRUE(Texts(*pack.object).ends_with("2x Value|"));

    auto& deal = Put<ShopButton>("shop/tall", {0, 380});
    auto& bundle = Put<ShopButtonBundle>("shop/bundle", {0, 0});
    deal.SetToAccessory(Crown());
    bundle.SetUpdateDaily(1800000500000);
    for (ShopButton* card : {&deal, static_cast<ShopButton*>(&bundle)}) {
        card->SetPurchased();
        EXPECT_TRUE(Texts(*card->object).ends_with("<b>BOUGHT|"));
        EXPECT_FALSE(card->Get<ButtonHold>()->IsInteractable());
        EXPECT_EQ(card->prizeText->object->Parent()->Get<Image>()->IsEnabled(), card == &bundle);
    }
    EXPECT_EQ(Texts(*bundle.object), "<b>BOUGHT|") << "without its countdown";

    pack.GetTransform().SetLocalScale(0);
    pack.PopButton(0.5f, true);
    Pass(0.62);
    EXPECT_EQ(pack.object->Find("Top/Flash")->Get<Image>()->GetColor().a, 1);
    Pass(2);
    EXPECT_FALSE(pack.object->Find("Top/Flash")->IsActive());
    EXPECT_EQ(pack.GetTransform().LocalScale(), Vec3(1));
    SavePicture("shop_cards");
}

TEST_F(ShopButtonTest, APartsCardPulsesOnceInTheMiddleOfTheScreen) {
    auto& card = Put<ShopButtonParts>("shop/parts", {0, -550});
    ItemLook::ShowCarType(*card.carRawImage, "voltic");
    card.carNameAndTag->SetToUnicar("voltic");
    card.carTagImage->SetEnabled(false);
    card.SetRarity(2);
    card.SetAmountTexts(5);
    card.levelCircle->SetToShopCar("voltic", 5, false);
    auto size = [&] { return card.levelCircle->GetTransform().LocalScale().x; };
    auto pulses = [&, rest = size()] { return WaitUntil([&] { return size() > rest * 1.05f; }, 2); };
    EXPECT_FALSE(pulses());
    card.object->GetRect().SetAnchoredY(0);
    EXPECT_TRUE(pulses());
    Pass(1);
    EXPECT_FALSE(pulses());

    Put<BaseAccessoryButton>("shop/accessory_button", {-240, 0}).SetToAccessory(Crown());
    std::vector<GenericReward> rewards = {{.greens = 1},
                                          {.tools = 1},
                                          {.tools = 1, .toolboxId = 2},
                                          {.unicarKey = "pebble"},
                                          {.accessoryKey = "rim01"},
                                          {.accessoryKey = "?"}};
    for (float x = -300; auto& reward : rewards)
        Put<GenericRewardViewer>("toolbox/reward", {std::exchange(x, x + 120), 300}).SetToReward(reward);
    Pass(1);
    SavePicture("shop_small");
}

TEST_F(ShopButtonTest, A3DCardTakesItsShopLookOnceItIsSeen) {
    auto& greens = *MVShop::SpawnObjCustom(RessourcesIcons::GREENS, "25").Get<AccessoryCard>();
    EXPECT_EQ(greens.partsText->GetText(), "x25");
    auto& item = *ShopArt::Get()->accessoryPrefab->Instantiate().Get<AccessoryCard>();
    auto& parts = *ShopArt::Get()->partsPrefab->Instantiate().Get<AccessoryCard>();
    item.object->SetActive(false);
    item.SetToAccessory(Crown());
    item.SetShopOnStart();
    parts.SetPartsAmount(3, {});
    EXPECT_FLOAT_EQ(parts.itemImage->GetTransform().LocalPosition().y, 0.45f);
    CaptureCarImages::GetUnicarSprite("pebble", [&](auto& car) { parts.itemImage->SetSprite(car); });
    Pass(1);
    parts.SetPartsAmount(3, {0, 0, 0});
    EXPECT_FLOAT_EQ(parts.itemImage->GetTransform().LocalPosition().y, 1.45f);
    for (float y = -3.2f; AccessoryCard * card : {&greens, &item, &parts}) {
        MVResources::instance->flights->SpawnCustom3DObj(*card->object);
        card->GetTransform().SetLocalPosition({0, std::exchange(y, y + 3.2f), 20});
        card->GetTransform().SetLocalEuler({0, 180, 0});
    }
    Tweens::Call(&item, 0, [&] { item.object->SetActive(true); });
    Frames(1);
    EXPECT_EQ(item.object->Find("Turn")->transform.LocalScale().x, 0) << "it grows from nothing";
    Pass(4);
    SavePicture("shop_3d");
    EXPECT_LT(item.GetTransform().Forward().z, 0) << "it stays as it was turned";
    Object& spark = *item.object->Find("Turn/Face/Glint/Spark");
    EXPECT_TRUE(spark.IsActiveInScene()) << "the shop's clip lets it in";
    EXPECT_NEAR(spark.transform.LocalPosition().x, 0.2f, 0.5f);
}
