#include "game/garage/profile/CarPopup.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarRank.h"
#include "game/garage/widgets/CarRarity.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/CarTags.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/garage/widgets/StatsRating.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/game/garage/GarageTest.h"

class GarageGalleryTest : public GarageTest {
protected:
    void Show(const Ptr<Car>& car) {
        Part<CarImage>("Picture").SetToCar(car);
        Part<CarNameAndTag>("Name").SetToCar(car);
        Part<CarTags>("Tags").SetToUnicar(*car->carData->unicar());
        Part<CarRank>("Rank").SetToCar(car);
        Part<CarRarity>("Rarity").SetToCar(car);
        Modify(*car, 1.2f, 1.1f, 0.7f);
        Part<CarStats>("Plain").SetToCar(car, false);
        Part<CarStats>("Modified").SetToCar(car, true);
        Part<CarStats>("Grey").SetToBaseUnicar(*car->carData->unicar());
        Part<CarStats>("Grey").SetGrayscale(true);
        Part<CarPopup>("Popup").SetToCar(car);
    }

    void ShowRingsAndRatings() {
        Part<LevelCircle>("Rings/Owned").SetToCar(AddCar("pebble", 2, 7, 20), true);
        Part<LevelCircle>("Rings/Ready").SetToCar(AddCar("haulo", 9, 120, 90), true);
        Part<LevelCircle>("Rings/Top").SetToCar(AddCar("gramps", 10, 3), true);
        Part<LevelCircle>("Rings/Type").SetToUnicar(*MVCarHandler::GetUnicarCarData("haulo")->unicar());
        Part<LevelCircle>("Rings/Offer").SetToShopCar("pebble", 5, true);
        int arrows = -2;
        for (auto* rating : gallery->Find("Ratings")->GetAllInChildren<StatsRating>())
            rating->SetArrows(arrows++);
    }

    void Look(const std::string& name) {
        Pass(1);
        EXPECT_EQ(FindCutTexts(*gallery), "") << name;
        SavePicture("garage_" + name);
    }
};

TEST_F(GarageGalleryTest, NothingIsCutOff) {
    ShowRingsAndRatings();
    for (auto [language, type] :
         {std::pair(Language::EN, "ridgerun"), {Language::RU, "apexa"}, {Language::DE, "longhaul"}}) {
        LocalizationManager::currentLanguage = language;
        LocalizationManager::instance->SetLanguage(false);
        Pass(0.5);
        Ptr<Car> car = AddCar(type);
        car->carData->nickname = "Wild Willow";
        car->carData->performance.rank = int(language);
        Show(car);
        Look(type);
        Part<CarPopup>("Popup").SetPopup(true);
        Look(std::string(type) + "_popup");
        Part<CarPopup>("Popup").SetPopup(false);
    }
}
