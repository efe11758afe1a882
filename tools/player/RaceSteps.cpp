#include "tools/player/RaceSteps.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Guid.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tools/racer/Habits.h"
#include <algorithm>
#include <iostream>
#include <sstream>

using Race = DizivUzerController;

static constexpr double RacePatience = 30, LongestRace = 300; // seconds

static bool IsTrack(const std::string& key) {
    return MVManagers::instance->mvCarhandler->GetTrackVisuals(key).trackKey == key;
}

// Test drives skip tracks that the backend does not list, as that of the first race.
static void OpenForTestDrives(const std::string& key) {
    MVTrackManager& manager = *MVManagers::instance->mvTrackManager;
    if (manager.GetTrackByKey(key)) return;
    auto tracks = manager.Tracks();
    tracks.push_back({.Key = key, .Tag = MVManagers::instance->mvCarhandler->GetTrackVisuals(key).tag});
    manager.SetTracks(std::numeric_limits<int>::max(), tracks);
}

// Without its entrants: their recordings go the other way round.
static Ptr<MVRace> Reversed(const MVRace& race) {
    auto reversed = Make<MVRace>(race);
    reversed->reversed = true;
    reversed->participants.clear();
    return reversed;
}

static Ptr<Car> FindCarFor(const MVRace& race) {
    std::vector<Ptr<Car>> cars{MVOnboarding::GetOnboardingCar()};
    cars.insert(cars.end(), MVCarHandler::playerCarlist.begin(), MVCarHandler::playerCarlist.end());
    auto isAdmitted = [&](const Ptr<Car>& car) {
        return car && !car->IsScrapped() && race.CanUseUnicar(*car->carData->unicar());
    };
    auto found = std::ranges::find_if(cars, isAdmitted);
    return found == cars.end() ? nullptr : *found;
}

void RaceSteps::Start(const std::string& name, const std::string& options) {
    if (!MVManagers::MyPlayer()) throw Error("nobody is signed in");
    Stop();
    Ptr<MVRace> race = IsTrack(name) ? nullptr : FindRace(name);
    Race::ResetDizivuzerTracks();
    Race::forceReverseRun = false;
    bool isNight = false;
    std::istringstream words(options);
    for (std::string word; words >> word;)
        if (word == "night")
            isNight = true;
        else if (word == "reverse" && !race)
            Race::forceReverseRun = true;
        else if (word == "reverse" && race->isOnboarding)
            race = Reversed(*race);
        else
            throw Error("there is \"night\" and, for test drives and scripted races, \"reverse\"");
    Ptr<Car> car = race ? FindCarFor(*race) : MVOnboarding::GetOnboardingCar();
    if (!car) throw Error("the player has no car for it");
    if (race) {
        Race::HandOver(race, car, name == "quick" ? Race::RaceType::QUICK : Race::RaceType::NORMAL);
        RaceRequests& races = *MVManagers::Backend().races;
        std::string carID = car->carData->gsID();
        if (name == "quick")
            races.QuickRace_StartParticipate(carID, *race);
        else if (!race->isOnboarding)
            races.RaceList_StartParticipate(race->gsID(), carID);
    } else {
        OpenForTestDrives(name);
        Race::currentCar = car;
        Race::currentTrackKey = name;
    }
    if (isNight) Race::currentTrackVariant = TrackVariant::Night;
    LoadScene();
}

Ptr<MVRace> RaceSteps::FindRace(const std::string& name) const {
    RaceRequests& races = *MVManagers::Backend().races;
    if (name == "quick") return FindQuickRace();
    if (auto race = races.GetRace(name)) return race;
    if (name == ScriptedRaces::FirstId) return ScriptedRaces::MakeFirst();
    if (name == ScriptedRaces::SecondId) return ScriptedRaces::MakeSecond();
    auto hasCome = std::make_shared<bool>();
    races.Racelist_Get([=] { *hasCome = true; }, {}, true);
    WaitUntil("the races did not come", [&] { return *hasCome; });
    std::string names;
    for (auto& race : races.currentPlayerRaceList) {
        if (race->name == name || (name == "listed" && FindCarFor(*race))) return race;
        names += " " + race->name;
    }
    throw Error("there is no such track or race; listed are:" + names);
}

Ptr<MVRace> RaceSteps::FindQuickRace() const {
    auto found = std::make_shared<Ptr<MVRace>>();
    MVManagers::Backend().races->QuickRace_Get(
        MVOnboarding::GetOnboardingCar()->carData->gsID(), Guid(),
        [=](const Ptr<MVRace>& race, const std::string&, const Guid&) { *found = race; }, {});
    WaitUntil("no opponent was found", [&] { return bool(*found); });
    return *found;
}

void RaceSteps::LoadScene() const {
    MVSceneloader& loader = *MVSceneloader::instance;
    WaitUntil("another scene is loading", [&] { return !loader.IsLoading(); });
    loader.ForceLoadSceneDisableBack(SCENES::DizivUzer);
    WaitUntil("the race did not come",
              [&] { return !loader.IsLoading() && Race::instance && Race::instance->currentLevelObj; });
}

static bool IsRivalInPicture() {
    const Car3DModel* rival = Race::instance ? Race::instance->raceReplay->GetCar3DModel() : nullptr;
    if (!rival || !Camera::Main()) return false;
    Vec3 place = Camera::Main()->ToViewport(rival->GetTransform().Position());
    return place.z > 0 && Rect{{0, 0}, {1, 1}}.Contains({place.x, place.y});
}

void RaceSteps::Drive(std::optional<double> seconds) {
    if (!thumb) {
        thumb.emplace(Habits::Skilled());
        withRival = 0;
    }
    for (double end = Clock::RealSeconds() + seconds.value_or(LongestRace); Clock::RealSeconds() < end;) {
        if (!Race::instance) throw Error("there is no race");
        if (!Race::instance->IsRaceGoing()) {
            std::cout << "finished in " << Race::instance->GetRaceTime()
                      << " s, the rival in the picture for " << withRival << " s\n";
            return Stop();
        }
        thumb->Move();
        float time = Race::instance->GetRaceTime();
        Loop::Frame(frameTime);
        if (IsRivalInPicture()) withRival += Race::instance->GetRaceTime() - time;
    }
    if (!seconds) throw Error("the finish did not come");
}

void RaceSteps::WaitUntil(const char* complaint, const std::function<bool()>& condition) const {
    for (double end = Clock::RealSeconds() + RacePatience; !condition(); Loop::Frame(frameTime))
        if (Clock::RealSeconds() >= end) throw Error(complaint);
}
