#include "tools/figures/play/NewGame.h"
#include "engine/core/Error.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/ui/loading/MVSceneloader.h"
#include <cstdlib>

void NewGame::WaitUntil(bool (*condition)()) {
    for (int frames = 0; !condition(); Frames(1))
        if (++frames > 3600) throw Error("the game does not get on");
}

void NewGame::Frames(int count) {
    while (count-- > 0) Loop::Frame(FrameTime);
}

NewGame::NewGame() {
    setenv("LC_ALL", "en", 1); // the steps of a tour know things by their texts
    Scenes::Load("MVFirstScene");
    WaitUntil([] { return Scenes::Current() == "MVSignUp" && !MVSceneloader::instance->IsLoading(); });
    Frames(60);
}

NewGame::~NewGame() {
    Loop::Quit(); // while the services are still there
}
