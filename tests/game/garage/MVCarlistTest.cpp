#include "engine/ui/text/Text.h"
#include "engine/ui/text/Text3D.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/list/CarSimilarButton.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/visuals/cars/Car3DModel.h"
#include "services/backend/Call.h"
#include "services/backend/rules/Rewards.h"
#include "tests/game/garage/GarageScreenTest.h"

using MVCarlistTest = GarageScreenTest;

TEST_F(MVCarlistTest, KeepsFilterAndOrderForTheNextVisit) {
    Open();
    EXPECT_EQ(List().currentSortingType, CarSortTypes::TOPSPEED);
    List().SetCurrentTag(GameVehicleTag::Sport);
    List().SetCurrentTag(GameVehicleTag::Sport);
    EXPECT_EQ(List().availableCars.size(), 4u) << "the same tag again shows all";
    List().SetCurrentTag(GameVehicleTag::Duty);
    Pass(0.1);
    EXPECT_TRUE(IsShown("ZeroCars"));
    Press("Sort");
    Open();
    EXPECT_EQ(List().currentCarTag, GameVehicleTag::Duty);
    EXPECT_EQ(List().currentSortingType, CarSortTypes::HANDLING);
}

TEST_F(MVCarlistTest, OpensTheCarThatIsHandedOverAndLeadsBackToItsRace) {
    Ptr<Car> car = MVCarHandler::playerCarlist.at(2);
    MVCarlist::lastTag = GameVehicleTag::Duty;
    MVCarlist::showCar = car->carData->gsID();
    Open();
    EXPECT_EQ(Profile().currentCar, car);
    EXPECT_EQ(List().currentCarTag, GameVehicleTag::Unknown);

    GameVehicleTag own = CarTag::ParseString(car->carData->unicar()->Primary_tag);
    for (GameVehicleTag chosen : {own, GameVehicleTag::Duty}) {
        MVSceneloader::instance->ForceLoadScene(SCENES::MVSettings);
        Pass(2);
        EXPECT_EQ(MVCarlist::showCar + MVCarlist::showUpgradeCar, "");
        MVCarlist::lastTag = chosen;
        MVCarlist::showUpgradeCar = car->carData->gsID();
        Open();
        EXPECT_TRUE(Profile().object->IsActiveInScene());
        EXPECT_EQ(List().currentCarTag, chosen == own ? GameVehicleTag::Unknown : own);
    }
    MVCarlist::returnToRace = "race7";
    Profile().Bttn_Back();
    EXPECT_EQ(std::exchange(MVRaceList::showRaceIDOnEnable, ""), "race7");
    EXPECT_EQ(MVCarlist::returnToRace, "");
}

TEST_F(MVCarlistTest, TheShownCarFollowsAChangeOfTheList) {
    Open();
    OpenCar(0);
    services.backend.Change([](Call& call) {
        for (Json& car : call.player["cars"].EditItems())
            car["custom_plate"] = "NEW 1", car["nickname"] = "Zippy";
    });
    Backend().playerLoad->UpdateWithCars();
    Pass(2);
    EXPECT_EQ(Profile().CurrentCarObj()->plates.at(0)->GetText(), "NEW 1");
    EXPECT_EQ(Object::FindAnywhere("NicknameText")->Get<Text>()->GetText(), "'Zippy'");
}

TEST_F(MVCarlistTest, OffersMorePlacesExactlyWhileTheGarageIsFull) {
    Grant("cars " + std::to_string(MVManagers::Settings()->car_settings.GetMaxCars() -
                                   MVCarHandler::GetCarListCount()));
    Open();
    EXPECT_TRUE(IsShown("BuySlot"));
    Grant("slots 1");
    EXPECT_FALSE(IsShown("BuySlot"));
}

TEST_F(MVCarlistTest, AScrappedPrizeThatTookNoPlaceMakesRoomToo) {
    std::string prize;
    services.backend.Change([&](Call& call) {
        call.player["slots"] = -6;
        prize =
            Car::GetCarFromGSData(Rewards::Grant(call, {{"unicarKey", "gramps"}})["unicar"])->carData->gsID();
    });
    Backend().playerLoad->UpdateWithCars();
    Pass(2);
    Open();
    EXPECT_TRUE(IsShown("BuySlot"));
    List().ShowCar(prize);
    Stage().Bttn_ScrapCar();
    Answer(0);
    Pass(2);
    EXPECT_FALSE(IsShown("BuySlot"));
}

TEST_F(MVCarlistTest, StandsStillWhenCarsComeAnewOrGo) {
    Grant("cars 6");
    Open();
    auto& view = *Object::FindAnywhere("CarRow")->GetInParents<ScrollView>();
    auto place = [&] { return view.Content()->GetRect().AnchoredPosition().y; };
    view.SetVerticalPosition(0.5f);
    Pass(0.5);
    float former = place();
    Backend().playerLoad->UpdateWithCars();
    for (int frame = 0; frame < 60; ++frame) {
        Frames(1);
        ASSERT_TRUE(IsShown("CarRow"));
        ASSERT_EQ(place(), former);
    }
    auto scrapLast = [this] {
        OpenCar(List().availableCars.size() - 1);
        Stage().Bttn_ScrapCar();
        Answer(0);
        Pass(2);
    };
    scrapLast();
    EXPECT_EQ(place(), former);
    view.SetVerticalPosition(0);
    scrapLast();
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 0.001);
}

TEST_F(MVCarlistTest, ScrapsACarOnceAndBringsItBackWhenThatFails) {
    Open();
    for (auto [trouble, left] :
         {std::pair("refuse CarNotFound", 4u), {"lose 1", 3u}, {"lose 1 answers", 2u}, {"online", 1u}}) {
        OpenCar(0);
        size_t before = List().availableCars.size();
        TapTwice("Scrap");
        Switches::Run(trouble);
        MVMessage::instance->HideMessage(Messages().at(0).buttons.at(0).buttonAction);
        EXPECT_EQ(List().availableCars.size(), before - 1) << trouble;
        Pass(40);
        EXPECT_TRUE(Messages().empty()) << trouble;
        EXPECT_EQ(Account()["cars"].Size(), left) << trouble;
        EXPECT_EQ(List().availableCars.size(), left) << trouble;
        EXPECT_EQ(Player().tools, Account()["tools"].Int()) << trouble;
    }
}

TEST_F(MVCarlistTest, TheWorkshopClosesWithTheCarThatIsScrapped) {
    Open();
    OpenCar(0);
    Stage().Bttn_ScrapCar();
    Profile().Bttn_ShowCustomizeCar(); // a second finger
    EXPECT_TRUE(IsShown("Workshop"));
    Answer(0);
    Pass(1);
    OpenCar(0);
    EXPECT_TRUE(IsShown("Profile"));
    EXPECT_FALSE(IsShown("Workshop"));
}

TEST_F(MVCarlistTest, ASimilarCarIsScrappedWithItsPartsCreditedAtOnce) {
    services.backend.Change([](Call& call) {
        for (Json& car : call.player["cars"].EditItems()) car["UniqueCarKey"] = "pebble";
    });
    Grant("cars 1");
    Open();
    std::string shown = OpenCar(0);
    Ref<CarSimilarButton> row = Profile().object->GetInChildren<CarSimilarButton>();
    Ptr<Car> similar = Car::GetCarFromID(row->carID);
    int parts = Player().GetPartsForCar(*similar) + similar->carData->upgrade_2->parts_on_scrap;
    row->Bttn_ScrapThisCar();
    Answer(0);
    EXPECT_EQ(Player().GetPartsForCar(*similar), parts);
    Pass(3);
    EXPECT_FALSE(row);
    EXPECT_EQ(Player().GetPartsForCar(*similar), parts);
    EXPECT_EQ(List().availableCars.size(), 4u);
    EXPECT_FALSE(Car::GetCarFromID(shown)->IsScrapped());
}

TEST_F(MVCarlistTest, AFavouriteMarkBelongsToTheCarThatWasShownWhenItWasAskedFor) {
    Open();
    for (auto& car : MVCarHandler::playerCarlist) car->SetFav(false);
    std::string first = OpenCar(0);
    Stage().Bttn_ToggleFavorite();
    Stage().Bttn_ToggleFavorite();
    List().HideCar();
    std::string second = OpenCar(1);
    EXPECT_TRUE(Car::GetCarFromID(first)->IsFav());
    EXPECT_TRUE(KeptCar(first).Has("favTime"));
    EXPECT_FALSE(Profile().favoriteFillObj->IsActive());

    Switches::Run("refuse MaxFavorites");
    Stage().Bttn_ToggleFavorite();
    Pass(1);
    EXPECT_FALSE(Car::GetCarFromID(second)->IsFav());

    Switches::Run("delay 2000 for set_car_favorite");
    Stage().Bttn_ToggleFavorite();
    Frames(2);
    Switches::Run("refuse TryAgain for set_car_favorite");
    Stage().Bttn_ToggleFavorite();
    Pass(4);
    EXPECT_TRUE(Profile().favoriteFillObj->IsActive()) << "the first wish holds";
}
