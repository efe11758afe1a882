#include "game/shell/startup/ForceFirstScene.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "game/shell/startup/MVFirstScene.h"

REGISTER_COMPONENT(ForceFirstScene);

void ForceFirstScene::OnCreated() {
    if (MVFirstScene::firstSceneLoaded) return;
    for (const char* name : {"DoNotDestroyOnLoad", "GameSparks", "Message"})
        if (Object* found = Object::FindAnywhere(name)) found->DestroyNow();
    Scenes::Load("MVFirstScene");
}
