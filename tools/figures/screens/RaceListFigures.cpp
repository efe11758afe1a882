#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

// The first listed race, with so many entrants and the player ahead of all.
static Ptr<MVRace> ListCrowdedRace(size_t entrants) {
    MVSceneloader::instance->ForceLoadScene(SCENES::MVRaces);
    PlayedGame::Frames(120);
    Ptr<MVRace> race = MVManagers::Backend().races->currentPlayerRaceList.at(0);
    race->participants.resize(entrants - 1, race->participants.back());
    race->AddSinglePlayerParticipant(1, MVCarHandler::playerCarlist.at(0));
    return race;
}

static const Figure openRace("game work to open a listed race", "ms", [] {
    PlayedGame game;
    std::string id = ListCrowdedRace(10)->gsID();
    double shortest = 1e9;
    for (int run = 0; run < 5; ++run) {
        shortest = std::min(shortest, ShortestOf(1, [&] {
                                MVRaceList::instance->ShowRace(id, false, false);
                                PlayedGame::Frames(10);
                            }));
        MVRaceList::instance->MoveOutRaceScreen();
        PlayedGame::Frames(30);
    }
    return shortest;
});

static const Figure climb("game work of a frame of the climb among 100 entrants", "ms", [] {
    constexpr int Count = 60;
    PlayedGame game;
    std::string id = ListCrowdedRace(100)->gsID();
    MVRaceList::instance->ShowRace(id, false, true);
    PlayedGame::Frames(Count);
    return ShortestOf(5, [] { PlayedGame::Frames(Count); }) / Count;
});

static const Figure ladder("game work of a frame on the ladder of divisions", "ms", [] {
    constexpr int Count = 60;
    PlayedGame game;
    MVSceneloader::instance->ForceLoadScene(SCENES::MVRacegroups);
    PlayedGame::Frames(180);
    return ShortestOf(5, [] { PlayedGame::Frames(Count); }) / Count;
});
