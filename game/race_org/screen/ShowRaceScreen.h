#pragma once
#include "engine/core/Ptr.h"
#include "game/ui/pages/SwipableMenu.h"

class BaseCarlist;
class Image;
class MVRaceList;
class RaceEntry;
class RaceStage;
class RequiredCarOffer;
class ShowRaceInformation;
class ShowRaceOverr;
class ShowRaceTimes;
class TrackInformation;
class TrackLogo;
struct MVRace;

// One race, on pages over its track: what it is, its times and the cars to enter with; or how it has ended.
class ShowRaceScreen : public SwipableMenu {
public:
    enum class RaceScreen { INFORMATION, TIMES, CARLIST, RACEOVER };

    Ref<BaseCarlist> carList;

    // In this order. ShowRace switches the screen on, and collects the prize of a closed race.
    void CarListSetToRace(const MVRace& race);
    void SetRaceBackground(const MVRace& race);
    void ShowRace(const Ptr<MVRace>& race, bool isClosed);
    void DisableRaceBackground();

    // The list has newer records.
    void RefreshTimes();
    // The player has other cars now.
    void RefreshCars();
    RaceScreen CurrentScreen() const { return currentScreen; }
    // With a prize, a purchase or a start, from which the player is not to be led away.
    bool IsBusy() const;

    void OnSwipe(SwipeDirection direction) override;
    void UpdateSwipe() override;
    void ChangeScreen(int newScreen) override;
    void ChangeScreenInstant(int newScreen) override;

    void Bttn_Back();
    void Bttn_PickYourCar() { ChangeScreen(int(RaceScreen::CARLIST)); }
    void Bttn_OnSort();
    void JumpCar(int index); // that car was tapped: on to the times

    void OnUpdate() override { UpdateSwipe(); }

private:
    void ShowOpenRace();
    void ShowClosedRace();
    void ShowPages(bool isClosed);
    void ShowQualifiedCars();
    void CreateCarList();
    void OnLevelUpCar(const std::string& selectedCarId);
    void SetCurrentScreenX(RaceScreen newScreen);

    Ref<MVRaceList> raceTokens;
    Ref<RaceStage> stage;
    Ref<RaceEntry> entry;
    Ref<RequiredCarOffer> carOffer;
    Ref<ShowRaceInformation> raceInformation;
    Ref<ShowRaceTimes> raceTimes;
    Ref<ShowRaceOverr> raceOver;
    std::vector<Ref<TrackInformation>> trackInformations;
    std::vector<Ref<TrackLogo>> trackLogos;
    Ref<Object> topObj, carListPage, _scannerBttnObj, _noQualifiedCarObj;
    Ref<Image> backgroundImage; // dims the track behind lists

    Ptr<MVRace> currentRace;
    RaceScreen currentScreen = RaceScreen::INFORMATION;
    int _amountOfQualifiedCars = 0;

    SCENE_FIELDS(carList, raceTokens, stage, entry, carOffer, raceInformation, raceTimes, raceOver,
                 trackInformations, trackLogos, topObj, carListPage, _scannerBttnObj, _noQualifiedCarObj,
                 backgroundImage)
    SCENE_OPERATIONS(Bttn_Back, Bttn_PickYourCar, Bttn_OnSort, JumpCar, ChangeScreen)
};
