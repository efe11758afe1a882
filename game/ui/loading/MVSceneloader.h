#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class CanvasGroup;
class CustomLoadScreen;
class GenericLoading;
class MVButton;
class Sprite;

// The scenes, by the names of their files.
enum class SCENES {
    MVFirstScene,
    MVLobby,
    MVCreateUser, // no longer there
    MVCamera,
    MVCarList,
    MVRaces,
    DizivUzer,
    MVSignUp,
    MVPleaseUpdate,
    MVSettings,
    MVSocial,
    MVRacegroups
};
ENUM_NAMES(SCENES, MVFirstScene, MVLobby, MVCreateUser, MVCamera, MVCarList, MVRaces, DizivUzer, MVSignUp,
           MVPleaseUpdate, MVSettings, MVSocial, MVRacegroups)

// Leads from scene to scene behind a cover. The back button that most scenes share is here too.
class MVSceneloader : public Component {
public:
    enum class BTTNBACK_ICON { DEFAULT, HOME, BACK, CHECK };

    static constexpr int CallbackOrder = 1000; // screens that are open take the back key first
    static inline Ref<MVSceneloader> instance;
    // Until the first visit to the lobby in a run: only forced loads lead anywhere before it.
    static inline bool showBeta = true;

    Ref<Object> sceneLoaderBackBttn; // what covers a scene may hide it meanwhile

    // Told behind the cover, for what lies over all scenes: the one that comes, and the one that is there.
    Event<SCENES> onSceneLeft, onSceneLoaded;

    // Refused without a word while a scene loads or a message shows, and before the first lobby.
    // Without moveGraphics the cover stays until the new scene calls MoveGraphics.
    void LoadScene(SCENES scene, bool moveGraphics = true, CustomLoadScreen* customLoad = nullptr);
    // Messages do not matter here.
    void LoadSceneDisableBack(SCENES scene);
    // Refused only while play is forbidden.
    void ForceLoadScene(SCENES scene);
    void ForceLoadSceneDisableBack(SCENES scene, bool moveGraphics = true,
                                   CustomLoadScreen* customLoad = nullptr);
    // Lifts the cover, at the end of a load that is under way.
    void MoveGraphics();
    // For a scene that only leads on: the load that brings it leaves the cover where it is.
    void KeepCover() { liftsCover = false; }
    // Keeps the screen covered for the next load, and hands over what covers it; none is the usual cover.
    CustomLoadScreen* StopLoadSceneGraphics();
    // Covers the screen, does something unseen, and lifts the cover.
    void ShowSceneLoad(std::function<void()> onMidway, bool showBack, float extraWait);
    bool IsLoading() const { return loading; }
    SCENES CurrentScene() const { return currentScene; }

    // The back button that most scenes share.
    void ShowBackButton(bool set);
    void SetLoadingObj(bool set);
    void SetGenericLoading(bool set);
    void SetBackIcon(BTTNBACK_ICON icon);
    const AssetPtr<Sprite>& GetBackBttnIconSprite(BTTNBACK_ICON icon) const;
    void SetDefaultLoadScreenOnMain(CustomLoadScreen* customLoadScreen);

    // How often a scene was opened.
    static int GetSceneAmounts(SCENES scene);
    static void ClearSceneLoaderCount();

    void Bttn_Lobby();
    void Bttn_Camera() { LoadScene(SCENES::MVCamera); }

    void OnCreated() override;

private:
    void StartLoad(SCENES scene, bool showBack, bool moveGraphics, CustomLoadScreen* customLoad);
    Routine LoadSceneIE(SCENES scene, bool showBack, bool moveGraphics, Ref<CustomLoadScreen> customLoad);
    Routine ShowSceneLoadIE(std::function<void()> onMidway, bool showBack, float extraWait);
    Routine RemoveCustomLoadIE(Ref<CustomLoadScreen> customLoad);
    void Cover(CustomLoadScreen* customLoad);
    void LiftCover();
    void SetBackButton(SCENES scene, bool showBack);
    static void CountVisit(SCENES scene);

    bool loading = false, liftsCover = true;
    SCENES currentScene = SCENES::MVFirstScene;
    Ref<Object> loadScrene; // the cover
    Ref<CanvasGroup> loadingCanvas;
    Ref<Object> _customLoadParent;
    Ref<CustomLoadScreen> _currentCustomLoad, customLoadOnMain;
    Ref<MVButton> _backBttn;
    std::vector<AssetPtr<Sprite>> _backBttnIcons; // one for each BTTNBACK_ICON
    Ref<GenericLoading> _genericLoading;

    SCENE_FIELDS(loadScrene, loadingCanvas, _customLoadParent, sceneLoaderBackBttn, _backBttn, _backBttnIcons,
                 _genericLoading)
    SCENE_OPERATIONS(Bttn_Lobby, Bttn_Camera)
};
