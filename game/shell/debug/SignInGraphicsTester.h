/*
 * Holds the current stage and the objects that change with it; the arrow keys change the stage
 * through SwitchStage.
 */
#pragma once
#include "engine/scene/Component.h"

class LoadingBar;
class SiginLoadingCar;
class Text;
enum class Ease;

// Steps through the looks of the sign-up screen with the arrow keys. Nobody signs in.
class SignInGraphicsTester : public Component {
public:
    // The order counts, since the code compares stages with < and >. Starting at -2 makes Loaded 0
    // and Landing 4.
    enum Stage { Loading = -2, LoadingWithCar, Loaded, SignIn, Policies, Nickname, Landing };

    int currentStage = Loading;

    void SwitchStage(int stage);
    static void PopInScreen(Object& screen);

    void OnStarted() override;
    void OnUpdate() override;

private:
    // Eases the clock from its present scale to the new one over one real second, after the delay.
    void ChangeTimeScale(float to, Ease ease, float delay = 0);

    Ref<LoadingBar> _loadingBar;
    Ref<Text> _versionText;
    Ref<Object> _logo, _signinObj, _policiesObj, _nicknameObj, signInRawImage;
    Ref<SiginLoadingCar> signInLoadingCar;

    SCENE_FIELDS(_loadingBar, _versionText, _logo, _signinObj, _policiesObj, _nicknameObj, signInRawImage,
                 signInLoadingCar)
};
