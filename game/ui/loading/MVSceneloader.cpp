#include "game/ui/loading/MVSceneloader.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/races/CurrentRace.h"
#include "game/outside/iOSPermissions.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "game/ui/loading/GenericLoading.h"
#include "game/ui/message/LinkQuestions.h"

REGISTER_COMPONENT(MVSceneloader);

static constexpr float LoadTime = 0.1f;

// Untouched by the time scale, and by the hitch that a load may cause.
static Until Unscaled(double seconds) {
    return {[end = Clock::UnscaledTime() + seconds] { return Clock::UnscaledTime() >= end; }};
}

void MVSceneloader::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void MVSceneloader::LoadScene(SCENES scene, bool moveGraphics, CustomLoadScreen* customLoad) {
    if (!loading && !MVSceneloader::showBeta && !MVMessage::IsShowingMessage())
        StartLoad(scene, true, moveGraphics, customLoad);
}

void MVSceneloader::Bttn_Lobby() {
    TooltipsHandler::HideTooltips();
    LoadScene(SCENES::MVLobby);
}

void MVSceneloader::LoadSceneDisableBack(SCENES scene) {
    if (!loading && !MVSceneloader::showBeta) StartLoad(scene, false, true, nullptr);
}

void MVSceneloader::ForceLoadScene(SCENES scene) { StartLoad(scene, true, true, nullptr); }

void MVSceneloader::ForceLoadSceneDisableBack(SCENES scene, bool moveGraphics, CustomLoadScreen* customLoad) {
    StartLoad(scene, false, moveGraphics, customLoad);
}

// The others have ways of their own, or none.
static bool HasWayBack(SCENES scene) {
    return scene != SCENES::MVSignUp && scene != SCENES::MVLobby && scene != SCENES::DizivUzer &&
           scene != SCENES::MVPleaseUpdate;
}

void MVSceneloader::ShowBackButton(bool set) {
    sceneLoaderBackBttn->SetActive(set && HasWayBack(currentScene));
}

void MVSceneloader::StartLoad(SCENES scene, bool showBack, bool moveGraphics, CustomLoadScreen* customLoad) {
    // A message's button must not lead back into the game either.
    if (scene != SCENES::MVPleaseUpdate && MVManagers::instance &&
        MVManagers::Backend().killSwitch->IsPlayForbidden())
        return;
    Start(LoadSceneIE(scene, showBack, moveGraphics, customLoad));
    if (MVManagers::instance) MVGameSparksAnalysis::FirebaseSetCurrentScreen(std::string(NameOf(scene)));
}

// The race builds its track after its scene was loaded.
static bool HasTrackFailed() { return CurrentRace::instance && CurrentRace::instance->HasTrackFailed(); }
static bool HasTrack() {
    return HasTrackFailed() || (CurrentRace::instance && CurrentRace::instance->HasTrack());
}

static void DrawBehindCover() {
    CurrentRace::instance ? CurrentRace::instance->Rehearse() : Screen::Rehearse();
}

Routine MVSceneloader::LoadSceneIE(SCENES scene, bool showBack, bool moveGraphics,
                                   Ref<CustomLoadScreen> customLoad) {
    loading = true;
    liftsCover = moveGraphics;
    loadScrene->SetActive(true);
    co_await NextFrame{};
    if (!customLoad && scene == SCENES::MVLobby) customLoad = customLoadOnMain;
    Cover(customLoad.Get());
    co_await Unscaled(LoadTime);

    CountVisit(scene);
    onSceneLeft.Raise(scene);
    MVManagers::instance->mvSoundManager->PlayMusic(scene == SCENES::DizivUzer ? MUSICTYPE::NONE
                                                                               : MUSICTYPE::LOBBY);
    SetBackButton(scene, showBack);
    Scenes::Load(std::string(NameOf(scene)));
    co_await Until{[] { return !Scenes::IsLoading(); }};
    bool hasFailed = !Scenes::Failure().empty(); // the old scene is still there
    if (!hasFailed) currentScene = scene;
    if (MVResources::instance) MVResources::instance->SkipCountUp();
    onSceneLoaded.Raise(currentScene);

    co_await Unscaled(0.05);
    if (currentScene == SCENES::DizivUzer) co_await Until{HasTrack};
    if (HasTrackFailed()) co_return ForceLoadScene(SCENES::MVLobby);
    DrawBehindCover();
    if (liftsCover || hasFailed) {
        LiftCover();
        co_await Unscaled(LoadTime);
        loadScrene->SetActive(false);
    }
    loading = false;
}

void MVSceneloader::Cover(CustomLoadScreen* customLoad) {
    // A load that overtakes another one ends that one's cover too.
    if (_currentCustomLoad && _currentCustomLoad.Get() != customLoad)
        Start(RemoveCustomLoadIE(_currentCustomLoad));
    _currentCustomLoad = customLoad;
    if (!customLoad) return SetLoadingObj(true);
    customLoad->object->SetParent(_customLoadParent.Get(), false);
    RectTransform& place = customLoad->object->GetRect();
    place.SetAnchors({0, 0}, {1, 1});
    place.SetInsets(0, 0, 0, 0);
    customLoad->OnStartLoad();
}

void MVSceneloader::MoveGraphics() {
    if (loading)
        liftsCover = true;
    else
        LiftCover();
}

void MVSceneloader::LiftCover() {
    if (!_currentCustomLoad) return SetLoadingObj(false);
    _currentCustomLoad->OnLoadDone();
    Start(RemoveCustomLoadIE(_currentCustomLoad));
}

Routine MVSceneloader::RemoveCustomLoadIE(Ref<CustomLoadScreen> customLoad) {
    co_await Unscaled(LoadTime);
    if (customLoad) customLoad->object->Destroy();
    if (!loading) loadScrene->SetActive(false);
}

CustomLoadScreen* MVSceneloader::StopLoadSceneGraphics() {
    if (_currentCustomLoad) return _currentCustomLoad.Get();
    Tweens::Cancel(*loadingCanvas);
    loadScrene->SetActive(true);
    loadingCanvas->SetAlpha(1);
    return nullptr;
}

void MVSceneloader::ShowSceneLoad(std::function<void()> onMidway, bool showBack, float extraWait) {
    if (!loading) Start(ShowSceneLoadIE(std::move(onMidway), showBack, extraWait));
}

Routine MVSceneloader::ShowSceneLoadIE(std::function<void()> onMidway, bool showBack, float extraWait) {
    loading = true;
    SetLoadingObj(true);
    co_await Seconds(0.3);
    if (onMidway) onMidway();
    ShowBackButton(showBack);
    if (currentScene == SCENES::DizivUzer) co_await Until{HasTrack};
    if (HasTrackFailed()) co_return ForceLoadScene(SCENES::MVLobby);
    DrawBehindCover();
    co_await Seconds(extraWait + 0.05);
    SetLoadingObj(false);
    co_await Seconds(LoadTime);
    loadScrene->SetActive(false);
    loading = false;
}

void MVSceneloader::SetLoadingObj(bool set) {
    Tweens::Cancel(*loadingCanvas);
    loadScrene->SetActive(true);
    loadingCanvas->FadeTo(float(set), LoadTime).Unscaled().OnComplete([this, set] {
        loadScrene->SetActive(set);
    });
}

void MVSceneloader::SetDefaultLoadScreenOnMain(CustomLoadScreen* customLoadScreen) {
    customLoadOnMain = customLoadScreen;
}

void MVSceneloader::SetGenericLoading(bool set) { _genericLoading->SetLoading(set); }

void MVSceneloader::SetBackButton(SCENES scene, bool showBack) {
    if (scene != SCENES::MVLobby) SetBackIcon(BTTNBACK_ICON::HOME);
    sceneLoaderBackBttn->SetActive(showBack && HasWayBack(scene));
}

void MVSceneloader::SetBackIcon(BTTNBACK_ICON icon) { _backBttn->SetButtonIcon(GetBackBttnIconSprite(icon)); }

const AssetPtr<Sprite>& MVSceneloader::GetBackBttnIconSprite(BTTNBACK_ICON icon) const {
    return _backBttnIcons.at(size_t(icon));
}

int MVSceneloader::GetSceneAmounts(SCENES scene) { return Preferences::GetInt(std::string(NameOf(scene))); }

void MVSceneloader::CountVisit(SCENES scene) {
    int visits = GetSceneAmounts(scene) + 1;
    Preferences::SetInt(std::string(NameOf(scene)), visits);
    // From the 25th visit on, until the player was really asked.
    if (scene == SCENES::MVLobby && visits > 24 && Preferences::GetInt("facebook_connect") == 0 &&
        LinkQuestions::AskConnectToFacebook())
        Preferences::SetInt("facebook_connect", 1);
    if (scene == SCENES::MVLobby && visits > 34) iOSPermissions::AskPushNotificationsWithLevelCheck();
}

void MVSceneloader::ClearSceneLoaderCount() {
    for (const EnumName& scene : NamesOf(SCENES())) Preferences::SetInt(std::string(scene.name), 0);
    Preferences::SetInt("facebook_connect", 0);
}
