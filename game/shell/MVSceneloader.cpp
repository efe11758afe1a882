#include "game/shell/MVSceneloader.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"

REGISTER_COMPONENT(MVSceneloader);

void MVSceneloader::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void MVSceneloader::LoadScene(SCENES scene, bool moveGraphics, CustomLoadScreen* customLoad) {
    if (!loading) StartLoad(scene, true, moveGraphics, customLoad);
}

void MVSceneloader::LoadSceneDisableBack(SCENES scene) {
    if (!loading) StartLoad(scene, false, true, nullptr);
}

void MVSceneloader::ForceLoadScene(SCENES scene) { StartLoad(scene, true, true, nullptr); }

void MVSceneloader::ForceLoadSceneDisableBack(SCENES scene, bool moveGraphics, CustomLoadScreen* customLoad) {
    StartLoad(scene, false, moveGraphics, customLoad);
}

void MVSceneloader::StartLoad(SCENES scene, bool, bool, CustomLoadScreen*) { Start(LoadSceneIE(scene)); }

Routine MVSceneloader::LoadSceneIE(SCENES scene) {
    loading = true;
    Scenes::Load(std::string(NameOf(scene)));
    co_await Until([] { return !Scenes::IsLoading(); });
    loading = false;
}
