#include "game/garage/list/BaseCarlist.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/garage/list/CarListCarButton.h"
#include "game/garage/list/CarSimilarButton.h"
#include "game/ui/buttons/MVButton.h"
#include "tests/game/garage/GarageTest.h"

class BaseCarlistTest : public GarageTest {
protected:
    using Sort = BaseCarlist::SortTypes;

    BaseCarlistTest() {
        Object& screen = Assets::Load<Template>("ui/screen")->Instantiate();
        list = Assets::Load<Template>("garage/list/cars")->Instantiate(&screen).Get<BaseCarlist>();
    }
    static Ptr<Car> Own(const std::string& type, int level = 1, int parts = 0, int cost = 10) {
        Ptr<Car> car = AddCar(type, level, parts, cost);
        MVCarHandler::SetUpDictionary();
        return car;
    }
    static void Rest(const Car& car, int seconds) {
        car.carData->cooldown = MVManagers::Backend().GetCurrentTime().ToEpoch() + seconds * 1000;
    }
    static std::string Ids(const std::vector<Ptr<Car>>& cars) {
        std::string ids;
        for (auto& car : cars) ids += (ids.empty() ? "" : " ") + car->carData->gsID();
        return ids;
    }
    void Create() {
        list->CreateList([this](const std::string& id) { pressed += id; }, {});
    }

    Ref<BaseCarlist> list;
    std::string pressed;
};

TEST_F(BaseCarlistTest, SortsTheSharedListByEachOrderAndItsTieBreaks) {
    auto add = [](const char* type, int level, int parts, int cost, int speed, float score, int time) {
        CarData& data = *Own(type, level, parts, cost)->carData;
        data.MaxSpeed = speed;
        data.Acceleration = float(10 - time);
        data.performance.score = score;
        data.inserted_at = time;
    };
    add("pebble", 1, 5, 10, 150, 30, 2);
    add("apexa", 1, 0, 0, 150, 40, 4); // what costs nothing is full
    add("pebble", 2, 5, 20, 120, NAN, 1);
    add("haulo", 1, 9, 10, 200, 10, 3);
    for (auto [type, order] : {std::pair(Sort::TIME, "apexa1 haulo3 pebble0 pebble2"),
                               std::pair(Sort::NAME, "apexa1 haulo3 pebble2 pebble0"),
                               std::pair(Sort::PROGRESS, "pebble2 apexa1 haulo3 pebble0"),
                               std::pair(Sort::SCORE, "apexa1 pebble0 haulo3 pebble2"),
                               std::pair(Sort::ACCELERATION, "pebble2 pebble0 haulo3 apexa1"),
                               std::pair(Sort::TOPSPEED, "haulo3 apexa1 pebble0 pebble2")}) {
        list->SetSortingMethod(type);
        list->SortNow();
        EXPECT_EQ(Ids(MVCarHandler::playerCarlist), order) << NameOf(type);
    }
    Modify(*Car::GetCarFromID("pebble0"), 1.5f, 1, 1);
    list->SetCurrentTrackTag(GameVehicleTag::City);
    list->SortNow();
    EXPECT_EQ(Ids(MVCarHandler::playerCarlist), "pebble0 haulo3 pebble2 apexa1") << "the track favours them";
}

TEST_F(BaseCarlistTest, TheSortButtonGoesRoundWithoutTheScore) {
    std::string seen;
    for (int i = 0; i < 7; ++i) {
        list->Bttn_Sort();
        seen += std::to_string(int(list->currentSortingType));
    }
    EXPECT_EQ(seen, "0123450");
}

TEST_F(BaseCarlistTest, ListsAndCountsTheCarsThatARaceAdmits) {
    Own("pebble");
    Rest(*Own("pebble"), 60);
    Own("pebble")->carData->is_scraped = 1;
    Own("apexa");
    MVRaceRequirements race;
    race.unikey = {"pebble"};
    auto filter = BaseCarlist::DisableFromList::FromRace(race, false);
    EXPECT_EQ(BaseCarlist::GetQualifiedCars({}), 3);
    EXPECT_EQ(BaseCarlist::GetQualifiedCars(filter), 2);
    EXPECT_EQ(BaseCarlist::GetQualifiedAndReadyCars(filter), 1);
    list->disableFromList = filter;
    Create();
    EXPECT_EQ(Ids(list->availableCars), "pebble0 pebble1");
    list->disableFromList.reset();
    list->currentCarTag = GameVehicleTag::Sport;
    Create();
    EXPECT_EQ(Ids(list->availableCars), "apexa3");
}

TEST_F(BaseCarlistTest, ARowThatIsUsedAgainBelongsToItsNewCarAlone) {
    for (int i = 0; i < 60; ++i) Rest(*Own("pebble"), i < 20 ? 600 : 0);
    Create();
    Create();
    Frames(3);
    size_t rows = list->object->GetAllInChildren<CarListCarButton>(true).size();
    EXPECT_EQ(rows, 12u);
    EXPECT_TRUE(list->GetButtonForCar("pebble0")->object->Find("Card/Top/Rest", true));

    list->Get<ScrollView>()->SetVerticalPosition(0);
    Frames(2);
    EXPECT_FALSE(list->GetButtonForCar("pebble0"));
    CarListCarButton* last = list->GetButtonForCar("pebble59");
    ASSERT_TRUE(last);
    EXPECT_FALSE(last->object->Find("Card/Top/Rest", true));
    last->carButton->OnAnimateUpCompleted.Raise();
    EXPECT_EQ(pressed, "pebble59");
    Create();
    Frames(3);
    EXPECT_EQ(list->object->GetAllInChildren<CarListCarButton>(true).size(), rows)
        << "none is lost, none added";
}

TEST_F(BaseCarlistTest, ARowOffersTheLevelUpAndEndsItsCooldownByItself) {
    Rest(*Own("pebble", 1, 10), 2);
    Own("apexa", 1, 9);
    Create();
    Frames(3);
    Object& ready = *list->GetButtonForCar("pebble0")->object;
    EXPECT_TRUE(ready.Find("LevelUp", true));
    EXPECT_FALSE(list->GetButtonForCar("apexa1")->object->Find("LevelUp", true));
    EXPECT_TRUE(ready.Find("Card/Top/Rest", true));
    Pass(2.6);
    EXPECT_FALSE(ready.Find("Card/Top/Rest", true));
}

TEST(CarSimilarButton, RatesADifferenceOfMoreThanAFifthAsLarge) {
    for (auto [own, other, arrows] :
         {std::tuple(150.f, 100.f, 2), {110, 100, 1}, {100, 100, 0}, {100, 110, -1}, {100, 150, -2}})
        EXPECT_EQ(CarSimilarButton::CompareValues(own, other), arrows);
}
