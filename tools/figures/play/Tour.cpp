#include "tools/figures/play/Tour.h"
#include "engine/core/Error.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarData.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include <algorithm>
#include <sstream>

static void ShowSomeCar() { ShowACar::ShowANewCar(MVCarHandler::playerCarlist.at(0), true); }
static void ShowSomeToolbox() {
    MVMessage::instance->ShowToolbox(Make<Toolbox>(Toolbox{.toolbox_id = 1, .greens = 1}), {});
}

const std::vector<Tour::Stop>& Tour::FirstSteps() {
    static const std::vector<Stop> stops{
        {"the first terms", "", "tap Bttn_NewPlayer"},
        {"the question for a name", "", "tap Bttn_AcceptTerms"},
        {FirstLobby, "type Name Speedy Anna", "tap Bttn_SetNickName, wait object Intro"},
        {"the choice of a car", "wait 7", "press 0.1"},
        {"a first car", "wait object Car1, wait 3", "tap Car1"},
        {FirstRace, "tap Choose", "tap Button0"},
        {"the car after the first race", "drive, wait 3", "tap Continue"},
        {"the list with the second race", "wait 3", "tap CarContinue"},
    };
    return stops;
}

const std::vector<Tour::Stop>& Tour::Round() {
    static const std::vector<Stop> stops{
        {"missions", "", "tap Missions"},
        {"achievements", "tap MissionsBack", "tap Achievements"},
        {"an achievement", "", "tap Medal"},
        {"driver rewards", "tap Back, tap AchievementsBack", "tap Progress"},
        {"shop", "tap TrackBack", "tap Shop"},
        {"a question of the shop", "", "tap BundleShop_bundle_starter"},
        {"toolbox", "tap Back, wait 1, tap ShopBack, wait 1", "", ShowSomeToolbox},
        {"a toolbox's card", "wait 1", "tap TapArea"},
        {"a new car", "wait 2, tap TapArea, tap ToolboxDone, wait 1", "", ShowSomeCar},
        {"news", "tap RevealOverlay, tap CloseReveal, tap Menu", "tap AllNews"},
        {"messages", "", "tap MailTab"},
        {"the player's profile", "key back, wait 1", "tap Player"},
        {"friends", "until Social key back", "tap Social"},
        {"a friend's profile", "", "tap \"Otto Brandt\""},
        {"settings", "tap ProfileBack, tap BackButton, tap Menu", "tap Settings"},
        {"languages", "", "tap Bttn_LanguagePopup"},
        {"notifications", "tap Bttn_Back", "tap Bttn_NotificationPopup"},
        {"terms", "tap Bttn_Back, wheel Page -30", "tap Bttn_ViewTOS"},
        {"lobby", "tap Bttn_Back", "tap BackButton"},
        {"scanner", "", "tap Camera"},
        {"garage", "tap BackButton", "tap Garage"},
        {"catalogue", "", "tap CatalogueTab"},
        {"a car's profile", "tap CarsTab, tap City", "tap Card"},
        {"a car's next level", "", "tap LevelUp"},
        {"workshop", "tap CloseLevelUp", "tap Customize"},
        {"paints", "", "tap BUCKETS"},
        {"test drive", "key back, wait 1, key back", "tap TestDrive"},
        {"race list", "drive 3, tap Quit, tap CloseProfile, tap BackButton", "tap Races"},
        {"a listed race", "", "tap race_dust_back"},
        {"cars for a race", "", "tap PickYourCar"},
        {"divisions", "key back, wait 1, key back, wait 1", "tap \"Rust\""},
        {"lobby", "key back, wait 2", "tap BackButton"},
    };
    return stops;
}

const std::vector<Tour::Stop>& Tour::Once() {
    static const std::vector<Stop> stops{
        {"start of a race", "tap Races, tap race_city_sprint, tap PickYourCar", "tap CarRow"},
        {"race", "", "drive 0.1"},
        {"times of a race", "drive", "tap Continue"},
        {"the car after a race", "wait 3", "tap Continue"},
        {"ranking", "", "tap CarContinue"},
        {"quick race", "key back, wait 1, key back, wait 1, key back", "tap QuickRaceButton"},
        {"a new level",
         "wait scene DizivUzer, wait 1, drive, wait 3, tap Continue, wait 5, tap CarContinue, wait scene "
         "MVLobby, wait 9, grant xp 1000, wait 2",
         "tap Progress"},
        {"a new division",
         "wait 8, until Races tap TrackBack, grant points 8, debug on, tap Races, wait 3, "
         "tap \"Race over. See how you did!\", wait object TapArea within 20, until ToolboxDone tap TapArea, "
         "tap ToolboxDone, wait 2",
         "key back"},
        {"the debug panel", "wait 9, key back, wait 2", "key space"},
    };
    return stops;
}

Tour::Tour() : Tour(std::make_unique<PlayedGame>()) {
    Play("grant cars 8, grant tools 500, grant parts sprocket 10, grant item color_gold 1");
    MVManagers::Backend().cars->GetCarList();
    PlayedGame::Frames(60);
    // A player's cars have their pictures from the day on which they came.
    MVManagers::instance->mvCarhandler->captureCarImages->SaveCarImages();
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    Play("wait 10, tap TrackBack, wait 6, tap TrackBack, wait 3"); // the level that the cars have earned
}

void Tour::Play(std::string steps) {
    std::ranges::replace(steps, ',', '\n');
    std::istringstream lines(steps);
    std::ostringstream errors;
    if (!player.Play(lines, errors)) throw Error(errors.str());
}

void Tour::Open(const Stop& stop) {
    if (stop.show) stop.show();
    Play(stop.opening + ", wait 2");
}
