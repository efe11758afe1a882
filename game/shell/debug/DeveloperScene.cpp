/*
 * Lets a scene be started directly. If the first scene has not been loaded yet, OnStarted names
 * the current scene as the next one and loads the first; otherwise ShowIE waits for the car and
 * track data and then copies the contents in.
 */
#include "game/shell/debug/DeveloperScene.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/assets/Template.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/shell/startup/MVFirstScene.h"

REGISTER_COMPONENT(DeveloperScene);

void DeveloperScene::OnStarted() {
    if (MVFirstScene::firstSceneLoaded) {
        Start(ShowIE());
        return;
    }
    // Both statics are set before the load, so that they already hold when the first scene starts.
    MVManagers::shouldReconnect = false;
    MVFirstScene::nextScene = Scenes::Current();
    Scenes::Load("MVFirstScene");
}

Routine DeveloperScene::ShowIE() {
    co_await Until{[] {
        const MVManagers& hub = *MVManagers::instance;
        return !hub.mvUnicarManager->UnicarList().empty() && !hub.mvTrackManager->Tracks().empty();
    }};
    // Only fills a gap: a player who is already there is kept.
    if (!MVManagers::MyPlayer()) MVManagers::Backend().myPlayer = Make<GSPlayer>(); // screens ask for one
    for (auto& content : contents) Object::CopyAll(content->roots);
}
