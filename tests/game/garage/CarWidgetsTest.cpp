#include "engine/render/pictures/Texture.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/colors/ColorHandler.h"
#include "game/garage/profile/CarPopup.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarRank.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/CarTags.h"
#include "game/ui/TooltipsHandler.h"
#include "tests/game/garage/GarageTest.h"

class CarWidgetsTest : public GarageTest {
protected:
    CarWidgetsTest() { car->carData->MaxSpeed = 250; }

    CarStats& Stats() const { return Part<CarStats>("Plain"); }
    std::string Speed() const { return Words("Plain/TopSpeed/Dial/Value"); }
    float Meter() const { return Fill("Plain/TopSpeed/Dial/Meter"); }
    const Image& Preview() const { return Part<Image>("Plain/TopSpeed/Dial/Preview"); }
    std::string Arrow() const { return ShownIn("Plain/TopSpeed/Dial/Rating"); }

    Ptr<Car> car = AddCar("pebble");
};

TEST_F(CarWidgetsTest, MetersStayInKilometresWhenTheTextsShowMiles) {
    for (auto [speed, fill] : {std::pair(0.0f, 0.1f), {600, 0.8f}, {250, 0.45f}}) {
        Stats().SetTopSpeed(speed);
        EXPECT_FLOAT_EQ(Meter(), fill) << speed;
    }
    EXPECT_EQ(Speed(), "250\nKM/H");
    LocalizationManager::currentDistanceUnit = DistanceUnit::Miles;
    Stats().SetToCar(car, false);
    EXPECT_EQ(Speed(), "155\nMPH");
    Stats().SetUpgradeTopSpeed(500);
    EXPECT_EQ(Speed(), "311\nMPH");
    EXPECT_FLOAT_EQ(Meter(), 0.45f);
    EXPECT_FLOAT_EQ(Preview().Amount(), 0.8f);
}

TEST_F(CarWidgetsTest, ABonusAndAPenaltySwapMeterAndPreview) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    struct {
        float modifier;
        const char *text, *arrow;
        float meter, preview;
        Color color;
    } cases[] = {{1.2f, "300\nKM/H", "MuchBetter", 0.45f, 0.52f, colors.stats_BONUS},
                 {1.15f, "288\nKM/H", "Better", 0.45f, 0.5025f, colors.stats_BONUS},
                 {1, "250\nKM/H", "Same", 0.45f, 0.45f, colors.stats_TOPSPEED},
                 {0.9f, "225\nKM/H", "Worse", 0.415f, 0.45f, colors.stats_TOPSPEED},
                 {0.8f, "200\nKM/H", "MuchWorse", 0.38f, 0.45f, colors.stats_TOPSPEED}};
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.modifier);
        Modify(*car, expected.modifier, 1, 1);
        Stats().SetToCar(car, true);
        EXPECT_EQ(Speed(), expected.text);
        EXPECT_EQ(Arrow(), expected.arrow);
        EXPECT_FLOAT_EQ(Meter(), expected.meter);
        EXPECT_FLOAT_EQ(Preview().Amount(), expected.preview);
        EXPECT_EQ(Preview().GetColor(), expected.color);
    }
    MVRaceList::currentRaceTag = GameVehicleTag::Unknown;
    Stats().SetToCar(car, true);
    EXPECT_EQ(Speed(), "250\nKM/H");
    EXPECT_EQ(Preview().Amount(), 0);
    EXPECT_EQ(Arrow(), "");
}

TEST_F(CarWidgetsTest, AStatExplainsItselfUntilItIsPressedAgainOrGoes) {
    auto press = [&](const std::string& stat) {
        Part<Button>("Plain/" + stat).OnClick.Raise();
        return TooltipsHandler::IsShowingTooltip();
    };
    EXPECT_TRUE(press("Handling"));
    EXPECT_TRUE(press("TopSpeed"));
    EXPECT_FALSE(press("TopSpeed"));
    EXPECT_TRUE(press("TopSpeed"));
    TooltipsHandler::HideTooltips();
    EXPECT_TRUE(press("TopSpeed")) << "somebody else has hidden it";
    Stats().object->SetActive(false);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
}

TEST_F(CarWidgetsTest, AsManyTagsAreShownAsThereAreButtons) {
    UniCar type{.Primary_tag = "Sport", .Secondary_tags = {"City", "Duty", "Cargo"}};
    Part<CarTags>("Tags").SetToUnicar(type);
    EXPECT_EQ(ShownIn("Tags"), "Tag0 Spacer0 Tag1 Spacer1 Tag2");
    EXPECT_TRUE(Words("Tags/Tag2").ends_with("DUTY"));
    type.Secondary_tags = {"Cargo"};
    Part<CarTags>("Tags").SetToUnicar(type);
    EXPECT_EQ(ShownIn("Tags"), "Tag0 Spacer0 Tag1");
    Pass(0.1);
    Part<Button>("Tags/Tag1").OnClick.Raise();
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());
    Pass(3.1);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
}

TEST_F(CarWidgetsTest, RankTwoHasThreeStars) {
    car->carData->performance.rank = 2;
    Part<CarRank>("Rank").SetToCar(car);
    auto& stars = Part<Text>("Rank/Stars");
    EXPECT_EQ(stars.GetText(), "<sprite=44><sprite=44><sprite=44><sprite=45><sprite=45>");
    EXPECT_NEAR(gallery->Find("Rank/Plate")->GetRect().Size().x, stars.TextWidth() + 20, 0.5);
}

TEST_F(CarWidgetsTest, ANicknameMakesRoomForALevelUp) {
    car->carData->nickname = "Bo";
    auto& nickname = Part<Text>("Name/Nickname");
    Part<CarNameAndTag>("Name").SetToCar(car);
    EXPECT_EQ(nickname.GetText(), "'Bo'");
    float width = nickname.object->GetRect().Size().x;
    MVManagers::MyPlayer()->OverwritePartsForCar("pebble", 10);
    Part<CarNameAndTag>("Name").SetToCar(car);
    EXPECT_EQ(nickname.object->GetRect().Size().x, width - 40);
}

TEST_F(CarWidgetsTest, ALatePictureIsDroppedWhenAnotherCarIsShownByThen) {
    auto& picture = Part<TextureImage>("Picture/Picture");
    Part<CarImage>("Picture").SetToCar(car);
    Pass(1);
    AssetPtr<Texture> known = picture.GetTexture();
    ASSERT_TRUE(known);
    Part<CarImage>("Picture").SetToCar(AddCar("haulo"));
    EXPECT_FALSE(picture.GetTexture()) << "it has still to be taken";
    Part<CarImage>("Picture").SetToCar(car);
    Pass(1);
    EXPECT_EQ(picture.GetTexture(), known);
}

TEST_F(CarWidgetsTest, ThePopupOpensAtTheBeginningOfItsText) {
    RectTransform& content = gallery->Find("Popup/Panel/View/Content")->GetRect();
    content.SetAnchoredPosition({0, 30});
    Part<CarPopup>("Popup").SetToCar(car);
    EXPECT_EQ(content.AnchoredPosition().y, 30) << "the first filling leaves it";
    Part<CarPopup>("Popup").SetPopup(true);
    EXPECT_EQ(content.AnchoredPosition().y, -100);
    Pass(1);
    EXPECT_NEAR(content.AnchoredPosition().y, -100, 0.5) << "it is at rest there";
}
