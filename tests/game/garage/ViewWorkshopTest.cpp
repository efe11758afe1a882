#include "game/garage/workshop/ViewWorkshop.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Text3D.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shop/buttons/AccessoryButton.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tests/game/garage/GarageScreenTest.h"

class ViewWorkshopTest : public GarageScreenTest {
protected:
    ViewWorkshopTest() {
        for (const char* item : {"roof_rack01 1", "roof_crown01 3", "horn_gold01 1", "plate_custom 2"})
            Grant(std::string("item ") + item);
        Open();
        id = OpenCar(0);
        Profile().Bttn_ShowCustomizeCar();
    }
    void Confirm(const std::string& category, const std::string& item) {
        Press(category);
        Press(item);
        Press("Accept");
        Answer(0);
        Pass(2);
    }
    // As the game has them; the backend must agree.
    std::vector<std::string> Fitted() {
        auto& own = Car::GetCarFromID(id)->carData->accessories;
        EXPECT_EQ(own, Car::GetCarFromGSData(KeptCar(id))->carData->accessories);
        return own;
    }
    static std::string ShownPlate() { return Profile().CurrentCarObj()->plates.at(0)->GetText(); }

    std::string id;
};

TEST_F(ViewWorkshopTest, AnItemReplacesTheOneOnItsMountPointAndComesOffAgain) {
    using Keys = std::vector<std::string>;
    EXPECT_FALSE(Object::FindAnywhere("SPOILERS")->Get<ButtonHold>()->IsInteractable());
    Confirm("ACCESSORIES", "roof_rack01");
    Confirm("ACCESSORIES", "horn_gold01");
    EXPECT_EQ(Fitted(), (Keys{"roof_rack01", "horn_gold01"}));

    Press("ACCESSORIES");
    std::string listed;
    for (auto* button : Object::FindAnywhere("ItemRow")->GetAllInChildren<AccessoryButton>())
        listed += button->object->name + " " + button->amountText->GetText() +
                  (button->equippedObj->IsActive() ? " fitted, " : ", ");
    EXPECT_EQ(listed, "roof_crown01 x3, horn_gold01 0 fitted, roof_rack01 0 fitted, ");
    Press("roof_crown01");
    Press("Accept");
    EXPECT_NE(Messages().at(0).message.find("This takes off"), std::string::npos);
    Answer(0);
    Pass(2);
    EXPECT_EQ(Fitted(), (Keys{"horn_gold01", "roof_crown01"}));
    Confirm("ACCESSORIES", "horn_gold01");
    EXPECT_EQ(Fitted(), Keys{"roof_crown01"});
    EXPECT_EQ(MVManagers::instance->mvPlayerinventory->playerInventory["roof_rack01"], 1);
}

TEST_F(ViewWorkshopTest, APlateThatIsTakenBackOrRefusedLeavesTheOldOne) {
    std::string old = ShownPlate();
    Press("PLATES");
    Press("plate_custom");
    Answer(0, "ZOOM");
    Pass(0.6);
    EXPECT_EQ(ShownPlate(), "ZOOM");
    Press("plate_custom");
    Answer(1);
    Pass(0.6);
    EXPECT_EQ(ShownPlate(), old);
    EXPECT_FALSE(IsShown("Accept"));

    Press("plate_custom");
    Answer(0, "ZOOM");
    Pass(0.6);
    Press("Accept");
    Switches::Run("refuse Profanity");
    Answer(0);
    Pass(2);
    EXPECT_EQ(Messages().at(0).messageIcon, MessageIcons::CHEATER);
    EXPECT_EQ(ShownPlate(), old);
}

TEST_F(ViewWorkshopTest, PaintAndPlateThatTheCarHasAreNotPaidAgain) {
    Grant("item color_gold 2");
    Grant("item color_green 1");
    Press("PLATES");
    Press("plate_custom");
    Answer(0, ShownPlate() + " ");
    Pass(0.6);
    EXPECT_FALSE(IsShown("Accept"));
    Press("WorkshopBack");
    Press("BUCKETS");
    Press("color_green"); // as it came
    EXPECT_FALSE(IsShown("Accept"));
    Press("WorkshopBack");
    Confirm("BUCKETS", "color_gold");
    Press("BUCKETS");
    Press("color_gold");
    EXPECT_FALSE(IsShown("Accept"));
}

TEST_F(ViewWorkshopTest, ALateAnswerLeavesTheCarThatIsShownByThenAlone) {
    Press("ACCESSORIES");
    Press("roof_rack01");
    Press("Accept");
    Switches::Run("throttle 3");
    Answer(0);
    Pass(0.3);
    EXPECT_TRUE(IsShown("Busy")) << "no second change is taken meanwhile";
    Press("WorkshopBack");
    List().HideCar();
    Pass(0.3);
    EXPECT_FALSE(IsShown("Busy"));
    std::string other = OpenCar(1);
    EXPECT_TRUE(Fitted().empty());
    Pass(4);
    EXPECT_EQ(Fitted().size(), 1u);
    EXPECT_EQ(Profile().currentCar->carData->gsID(), other);
}

TEST_F(ViewWorkshopTest, AnItemWhoseAnswerWasLostShowsWhenTheCarsHaveComeAgain) {
    Press("ACCESSORIES");
    Press("roof_rack01");
    Press("Accept");
    Switches::Run("lose 1 answers");
    Answer(0);
    Pass(65);
    EXPECT_EQ(Fitted().size(), 1u);
    EXPECT_TRUE(Profile().CurrentCarObj()->HasAccessoryOn("roof_pos"));
}

TEST_F(ViewWorkshopTest, AnItemForWhichTheBodyHasNoPlaceCannotBeFitted) {
    Profile().CurrentCarObj()->GetAccessoryPlacementTransform("roof_pos")->SetActive(false);
    Press("ACCESSORIES");
    Press("roof_rack01");
    EXPECT_FALSE(IsShown("Accept"));
    Press("horn_gold01");
    EXPECT_TRUE(IsShown("Accept"));
}
