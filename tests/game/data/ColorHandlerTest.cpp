#include "game/data/colors/ColorHandler.h"
#include "engine/core/math/Random.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/CieDe2000Comparison.h"
#include "game/data/colors/ColorExtension.h"
#include "tests/game/HubTest.h"

using Lab = CieDe2000Comparison::Lab;

// The pairs that were published with the formula. Many lie where hues turn from 360 to 0, or near grey.
TEST(CieDe2000, GivesThePublishedDifferences) {
    struct {
        Lab first, second;
        double difference;
    } cases[] = {
        {{50, 2.6772, -79.7751}, {50, 0, -82.7485}, 2.0425},
        {{50, 3.1571, -77.2803}, {50, 0, -82.7485}, 2.8615},
        {{50, 2.8361, -74.02}, {50, 0, -82.7485}, 3.4412},
        {{50, -1.3802, -84.2814}, {50, 0, -82.7485}, 1},
        {{50, 0, 0}, {50, -1, 2}, 2.3669},
        {{50, 2.49, -0.001}, {50, -2.49, 0.0009}, 7.1792},
        {{50, 2.49, -0.001}, {50, -2.49, 0.0011}, 7.2195},
        {{50, -0.001, 2.49}, {50, 0.0009, -2.49}, 4.8045},
        {{50, -0.001, 2.49}, {50, 0.0011, -2.49}, 4.7461},
        {{50, 2.5, 0}, {50, 0, -2.5}, 4.3065},
        {{50, 2.5, 0}, {73, 25, -18}, 27.1492},
        {{50, 2.5, 0}, {61, -5, 29}, 22.8977},
        {{50, 2.5, 0}, {56, -27, -3}, 31.903},
        {{50, 2.5, 0}, {58, 24, 15}, 19.4535},
        {{60.2574, -34.0099, 36.2677}, {60.4626, -34.1751, 39.4387}, 1.2644},
        {{22.7233, 20.0904, -46.694}, {23.0331, 14.973, -42.5619}, 2.0373},
        {{36.4612, 47.858, 18.3852}, {36.2715, 50.5065, 21.2231}, 1.4146},
        {{90.9257, -0.5406, -0.9208}, {88.6381, -0.8985, -0.7239}, 1.5381},
        {{2.0776, 0.0795, -1.135}, {0.9033, -0.0636, -0.5514}, 0.9082},
    };
    for (auto& [first, second, difference] : cases) {
        EXPECT_NEAR(CieDe2000Comparison::Compare(first, second), difference, 0.00005);
        EXPECT_NEAR(CieDe2000Comparison::Compare(second, first), difference, 0.00005);
    }
}

TEST(CieDe2000, ReadsColoursInDaylight) {
    Lab red = CieDe2000Comparison::RGBtoLAB({1, 0, 0});
    EXPECT_NEAR(red.L, 53.24, 0.01);
    EXPECT_NEAR(red.A, 80.09, 0.02);
    EXPECT_NEAR(red.B, 67.22, 0.01);
    EXPECT_EQ(CieDe2000Comparison::RGBtoLAB({0, 0, 0}).L, 0);
}

class ColorHandlerTest : public HubTest {
protected:
    ColorHandler& colors = *MVManagers::instance->colorHandler;
};

TEST_F(ColorHandlerTest, FindsThePaletteColourThatLooksMostAlike) {
    std::pair<const char*, const char*> cases[] = {
        {"FF0000", "Red"},   {"1F4FB0", "Blue"},  {"FFE100", "Yellow"}, {"F0F0F0", "White"},
        {"111111", "Black"}, {"808080", "Gray"},  {"C8C8C8", "Silver"}, {"5B3A29", "Brown"},
        {"", "White"},       {"no hex", "White"}, {"E5343F", "Red"}};
    CarData car;
    for (auto& [color, name] : cases) {
        car.color = color;
        EXPECT_EQ(colors.GetCarColor(car).colorName, name) << color;
    }
}

TEST_F(ColorHandlerTest, TakesTheFirstOfEqualEntriesAndKeepsTheColourOfACar) {
    auto twin = MakeAsset<CarColor>();
    twin->color = colors.carColors[4]->color;
    colors.carColors.push_back(twin);
    auto car = AddCar("a", "none");
    car->carData->color = twin->color.ToHex();
    EXPECT_EQ(&colors.GetCarColor(*car), colors.carColors[4].Get());
    car->carData->color = "0000FF";
    EXPECT_EQ(&colors.GetCarColor(*car), colors.carColors[4].Get());
}

TEST_F(ColorHandlerTest, AnswersByNameAndPlace) {
    EXPECT_EQ(colors.GetColorFromName("gold"), colors.carColors.at(11)->color);
    EXPECT_EQ(colors.GetColorFromName("Gold"), Color()) << "names are asked for in lower case";
    EXPECT_EQ(colors.GetRarityColor(-5), colors.rarityColors.front());
    EXPECT_EQ(colors.GetRarityColor(99), colors.rarityColors.back());
    EXPECT_EQ(ColorHandler::GetColoredString({1, 0.5f, 0}, "a"), "<color=#FF8000>a</color>");
}

TEST(ColorExtension, TurnsHuesAndLeavesGreysAlone) {
    using namespace ColorExtension;
    Color orange(1, 0.5f, 0, 0.3f);
    EXPECT_NEAR(GetH(orange), 30, 0.01);
    EXPECT_EQ(GetH({0.4f, 0.4f, 0.4f}), -1);
    EXPECT_EQ(SetH({1, 0, 0}, 370).ToHex(), SetH({1, 0, 0}, 10).ToHex());
    for (Color color : {orange, Color(0, 1, 0.2f), Color(0.1f, 0.3f, 0.9f), Color(0.8f, 0, 0.7f)}) {
        Hsv hsv = ColorToHSV(color);
        EXPECT_EQ(ColorFromHSV(hsv.h, hsv.s, hsv.v, color.a).ToHex(true), color.ToHex(true));
    }
    EXPECT_EQ(SetV(orange, 0.5f).ToHex(true), "8040004D");
}
