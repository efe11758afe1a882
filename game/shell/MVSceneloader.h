#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

class CustomLoadScreen;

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

// Leads from scene to scene behind a cover. It also has the back button that most scenes share.
class MVSceneloader : public Component {
public:
    enum class BTTNBACK_ICON { DEFAULT, HOME, BACK, CHECK };

    static inline Ref<MVSceneloader> instance;

    // Refused without a word while a scene loads, a message shows or the lobby was never open.
    void LoadScene(SCENES scene, bool moveGraphics = true, CustomLoadScreen* customLoad = nullptr);
    void LoadSceneDisableBack(SCENES scene);
    // Never refused.
    void ForceLoadScene(SCENES scene);
    void ForceLoadSceneDisableBack(SCENES scene, bool moveGraphics = true,
                                   CustomLoadScreen* customLoad = nullptr);
    bool IsLoading() const { return loading; }

    void OnCreated() override;

private:
    void StartLoad(SCENES scene, bool showBack, bool moveGraphics, CustomLoadScreen* customLoad);
    Routine LoadSceneIE(SCENES scene);

    bool loading = false;
};
