#include "game/garage/catalogue/CarCatalogue.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "tests/game/garage/GarageScreenTest.h"

class CarCatalogueTest : public GarageScreenTest {
protected:
    static std::string Type(size_t index) {
        return MVManagers::instance->mvUnicarManager->UnicarList().at(index)->Uni_key;
    }
    static std::string LookOf(const std::string& type) {
        Object& card = *Ref(Object::FindAnywhere(type))->Find("Card");
        auto& picture = *card.Find("Picture")->Get<TextureImage>();
        std::string look = !picture.IsEnabled() ? "none" : picture.GetMaterial() ? "silhouette" : "colour";
        for (const char* text : {"Number", "Parts"})
            if (Object* label = card.Find(text, true)) look += " " + label->Get<Text>()->GetText();
        if (card.Find("PartsSign")->Get<Image>()->IsEnabled()) look += " Gear";
        for (const char* sign : {"Locked", "CanBuild"})
            if (card.Find(sign, true)) look += std::string(" ") + sign;
        return look;
    }
};

TEST_F(CarCatalogueTest, CellsTellOwnedSeenAndUnknownTypesApart) {
    Grant("parts " + Type(1) + " 3");
    Grant("parts " + Type(6) + " 3");
    Grant("parts " + Type(7) + " 100");
    Open();
    Pass(2);
    EXPECT_EQ(LookOf(Type(0)).substr(0, 6), "colour");
    EXPECT_EQ(LookOf(Type(1)), "colour 3 Gear");
    EXPECT_EQ(LookOf(Type(6)), "silhouette 3 Locked");
    EXPECT_EQ(LookOf(Type(7)), "silhouette 100 Locked CanBuild");
    EXPECT_EQ(LookOf(Type(5)), "none 005 ");
}

TEST_F(CarCatalogueTest, TheAchievementCountsWorkshopLevelsUpToTheFirstIncompleteOne) {
    auto& levels = *MVManagers::instance->mvDriverProgressionManager;
    MVCarHandler::playerCarCatalogue = {};
    auto own = [&](int level) {
        for (auto& key : levels.GetUnicarsInWorkshopLevel(level))
            MVCarHandler::playerCarCatalogue.UpdateCar({.uni_key = key, .owned = true});
    };
    for (int level : {1, 2, 4, 5, 6, 7, 8, 9, 10}) own(level);
    EXPECT_EQ(MVCarHandler::playerCarCatalogue.HighestWorkshopLevelScanned(), 2);
    own(3);
    EXPECT_EQ(MVCarHandler::playerCarCatalogue.HighestWorkshopLevelScanned(), 10);
    auto table = levels.DriverProgressionLevels();
    table.resize(5);
    levels.SetDriverProgressionLevels(99, table);
    EXPECT_EQ(MVCarHandler::playerCarCatalogue.HighestWorkshopLevelScanned(), 2)
        << "levels that the table lacks";
}

TEST_F(CarCatalogueTest, ACarIsBuiltOnceAndOnlyWithPartsAndAPlace) {
    int cost = MVManagers::Settings()->race.build_car_cost;
    Grant("parts " + Type(7) + " " + std::to_string(cost - 1));
    Open();
    List().ShowUnicar(Type(7));
    TapTwice("Build");
    EXPECT_EQ(Messages().at(0).headline, "NOT ENOUGH PARTS");
    Close();

    Grant("parts " + Type(7) + " " + std::to_string(cost + 1));
    int& places = MVManagers::Settings()->car_settings.max_cars_in_garage;
    int usual = std::exchange(places, -20);
    TapTwice("Build");
    Answer(0);
    Pass(1);
    EXPECT_EQ(Messages().at(0).messageIcon, MessageIcons::PARKING);
    Close();
    places = usual;
    EXPECT_EQ(Account()["cars"].Size(), 4u);

    TapTwice("Build");
    Switches::Run("refuse GarageIsFull");
    Answer(0);
    Pass(2);
    EXPECT_EQ(Messages().at(0).message, "Your garage is full.");
    Close();
    EXPECT_TRUE(IsShown("Build"));

    TapTwice("Build");
    Answer(0);
    Pass(0.3);
    Stage().Bttn_BuildCar(); // a click that was on its way
    Pass(1);
    EXPECT_FALSE(IsShown("CloseProfile"));
    Pass(2);
    EXPECT_TRUE(ShowACar::IsShowingCar());
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 5u);
    EXPECT_EQ(Player().GetPartsForCar(Type(7)), cost);
}

TEST_F(CarCatalogueTest, ACarWhoseAnswerWasLostIsRevealed) {
    int cost = MVManagers::Settings()->race.build_car_cost;
    Grant("parts " + Type(7) + " " + std::to_string(2 * cost));
    Open();
    List().ShowUnicar(Type(7));
    TapTwice("Build");
    Switches::Run("lose 1 answers");
    Answer(0);
    Pass(15);
    EXPECT_TRUE(ShowACar::IsShowingCar());
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 5u);
    EXPECT_EQ(Player().GetPartsForCar(Type(7)), cost);
}
