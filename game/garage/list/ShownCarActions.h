#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class MVCarlist;
class ViewCarStats;
class ViewWorkshop;
struct Car;
struct Stats;

// What the player does with the car that the garage shows: from the profile's buttons to the backend, and
// back to profile and list.
class ShownCarActions : public Component {
public:
    void OnStarted() override;

private:
    Ptr<Car> ShownCar() const;
    ViewCarStats& Profile() const;

    void Bttn_ShowSetNickname();
    void SetNickName(const std::string& carID);
    void ShowNickName(const std::string& carID);
    void ToggleFavorite();
    void ShowFavorite(const std::string& carID, bool isFavourite);
    void ShowTooManyFavorites();
    void ScrapCar();
    void LevelUpCar(const Stats& levelUpStats);
    void OnPostCarUpgraded();
    void TestDrive();

    Ref<MVCarlist> carlist;
    Ref<ViewWorkshop> carWorkshop;

    SCENE_FIELDS(carlist, carWorkshop)
};
