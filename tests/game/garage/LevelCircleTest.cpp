#include "game/garage/widgets/LevelCircle.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/garage/widgets/StatsRating.h"
#include "tests/game/garage/GarageTest.h"

class LevelCircleTest : public GarageTest {
protected:
    LevelCircle& Ring() const { return Part<LevelCircle>("Rings/Owned"); }
    std::string Level() const { return Words("Rings/Owned/Level"); }
    float Filled() const { return Fill("Rings/Owned/Fill"); }
    Image& Effect() const { return Part<Image>("Rings/Owned/Gain"); }
};

TEST_F(LevelCircleTest, ItFillsWithThePartsAndSparklesWhenTheySuffice) {
    struct {
        int level, parts, cost;
        const char* fraction;
        float fill;
        bool sparkles;
    } cases[] = {{2, 5, 20, "5/20", 0.25f, false},
                 {1, 12, 10, "12/10", 1, true},
                 {10, 300, 100, "300/--", 1, false},
                 {2, 0, 0, "0/0", 1, true}};
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.fraction);
        Ring().SetToCar(AddCar("pebble", expected.level, expected.parts, expected.cost), true);
        EXPECT_EQ(Level(), std::to_string(expected.level));
        EXPECT_EQ(Words("Rings/Owned/Fraction"), expected.fraction);
        EXPECT_EQ(Filled(), expected.fill);
        EXPECT_EQ(Part<TextureImage>("Rings/Owned/Sparkle").IsEnabled(), expected.sparkles);
    }
}

TEST_F(LevelCircleTest, TheTopLevelStandsOutUnlessTheCarRests) {
    Ptr<Car> car = AddCar("pebble", 10);
    auto& number = Part<Text>("Rings/Owned/Level");
    Ring().SetToCar(car, true);
    EXPECT_EQ(number.GetColor(), Part<Image>("Rings/Owned/Fill").GetColor());
    car->carData->cooldown = Clock::UtcEpoch() + 60000;
    Ring().SetToCar(car, true);
    EXPECT_EQ(number.GetColor(), Color(0, 0, 0));
}

TEST_F(LevelCircleTest, AGainRunsAheadOfTheFill) {
    Ring().ChangeXPFromTo(0.1f, 0.9f, 0.2f); // the next one takes its place
    Ring().ChangeXPFromTo(0.2f, 0.6f, 0.5f);
    Pass(0.9);
    EXPECT_EQ(Effect().Amount(), 0.6f);
    EXPECT_EQ(Filled(), 0);
    Pass(0.63);
    EXPECT_NEAR(Filled(), 0.5f, 0.02f);
    Pass(0.6);
    EXPECT_EQ(Filled(), 0.6f);
    EXPECT_FALSE(Effect().IsEnabled());

    Ring().ChangeXPFromTo(0.8f, 0.2f, 0);
    Pass(2);
    EXPECT_EQ(Filled(), 1);
}

TEST_F(LevelCircleTest, AnOfferCountsUpWhileTheRingIsHiddenAndEndsWithIt) {
    MVManagers::MyPlayer()->OverwritePartsForCar("haulo", 2);
    Ring().SetToShopCar("haulo", 5, false);
    EXPECT_EQ(Level(), "2/10");
    EXPECT_FALSE(Effect().IsEnabled());
    Ring().SetToolboxFillEffect(1);
    EXPECT_EQ(Effect().Amount(), 0.2f);
    Ring().object->SetActive(false);
    Pass(1.1);
    EXPECT_EQ(Effect().Amount(), 0.7f);
    EXPECT_EQ(Level(), "7/10");

    AddCar("haulo", 3, 2, 30);
    Ring().SetToShopCar("haulo", 5, true);
    EXPECT_EQ(Level(), "2/30");
    int errors = 0;
    Log::OnMessage().Add(gallery.Get(), [&](auto& line) { errors += line.level == Log::Level::Exception; });
    Ring().SetShopFillEffect();
    Ring().object->Destroy();
    Pass(1);
    EXPECT_EQ(errors, 0);
}

TEST_F(LevelCircleTest, ALevelUpRollsTheNextNumberIn) {
    Ring().SetToCar(AddCar("pebble", 3), false);
    Ring().ShowLevelUp();
    Pass(2.1);
    Object& next = *gallery->Find("Rings/Owned/LevelUp/Roll/Next");
    EXPECT_EQ(Level(), "");
    EXPECT_EQ(Words("Rings/Owned/LevelUp/Roll/Next"), "4");
    EXPECT_NEAR(next.transform.Position().y, Ring().GetTransform().Position().y, 0.5);
    EXPECT_EQ(next.transform.LocalScale().x, 1);
}

TEST_F(LevelCircleTest, ARatingShowsOneArrow) {
    for (auto [value, arrow] :
         {std::pair(-5, "MuchWorse"), {-1, "Worse"}, {0, "Same"}, {1, "Better"}, {7, "MuchBetter"}}) {
        Part<StatsRating>("Ratings/Rating").SetArrows(value);
        EXPECT_EQ(ShownIn("Ratings/Rating"), arrow);
    }
}
