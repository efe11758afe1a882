#include "game/data/cars/MVCarHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

// Measures while a new player is there with so many favourite cars.
static double InLobby(int cars, double (*measure)()) {
    PlayedGame game;
    MVCarHandler::favoriteCars.assign(size_t(cars), MVCarHandler::playerCarlist[0]->carData->gsID());
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    PlayedGame::Frames(300);
    return measure();
}

static double LobbyFrameTime() {
    constexpr int Count = 120;
    return ShortestOf(20, [] { PlayedGame::Frames(Count); }) / Count;
}

static const Figure one("game work of a frame in the lobby", "ms", [] { return InLobby(1, LobbyFrameTime); });
static const Figure ten("the same in a lobby with ten cars", "ms",
                        [] { return InLobby(10, LobbyFrameTime); });
static const Figure lobbyPicture("the lobby is drawn", "ms", [] { return InLobby(1, PictureTime); });
