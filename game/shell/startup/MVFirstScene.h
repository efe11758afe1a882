#pragma once
#include "engine/scene/Component.h"

class LoadingBar;
class Text;

// The scene in which the game starts: waits for the texts, then leads on to the sign-up.
class MVFirstScene : public Component {
public:
    static inline bool firstSceneLoaded = false;
    static inline std::string nextScene; // once, in place of the sign-up

    void OnStarted() override;
    void OnUpdate() override;

private:
    Routine LoadIE();

    bool startUp = true;
    Ref<Text> _versionText;
    Ref<LoadingBar> _loadingBar;

    SCENE_FIELDS(_versionText, _loadingBar)
};
