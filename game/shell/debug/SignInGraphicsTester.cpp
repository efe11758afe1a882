/*
 * Shows the stages of the sign-up screen one by one. OnUpdate turns the arrow keys into a stage
 * between Loading and Landing, and SwitchStage sets up what belongs to it: the screens, the logo,
 * the bar and, for some stages, the time scale. The tweens run unscaled, because OnStarted all but
 * stops the game's time.
 */
#include "game/shell/debug/SignInGraphicsTester.h"
#include "engine/animation/Animator.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/social/signin/SiginLoadingCar.h"
#include "game/ui/loading/LoadingBar.h"
#include <algorithm>

REGISTER_COMPONENT(SignInGraphicsTester);

void SignInGraphicsTester::OnStarted() {
    Clock::SetTimeScale(0.001f);
    _versionText->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
    SwitchStage(currentStage);
}

void SignInGraphicsTester::OnUpdate() {
    // Both keys at once cancel out to 0. At either end the clamp keeps the stage, which is then
    // set up again.
    if (int step = Input::WentDown(Key::Right) - Input::WentDown(Key::Left))
        SwitchStage(std::clamp<int>(currentStage + step, Loading, Landing));
    if (currentStage >= Loaded) return;
    // A pretended load by the real clock: empty until 6 seconds, half full at 7.5 and full at 9.
    float share = float(Clock::RealSeconds() / 3 - 2);
    _loadingBar->SetLoadingPercent(std::clamp(share, 0.0f, 1.0f));
    if (share > 1) _loadingBar->SetWaiting(true);
}

void SignInGraphicsTester::SwitchStage(int stage) {
    currentStage = stage;
    signInRawImage->SetActive(stage > Loading);
    for (auto& screen : {_signinObj, _policiesObj, _nicknameObj}) screen->SetActive(false);

    bool isLoading = stage < SignIn;
    // Ends the tweens of the previous stage, which would otherwise pull against the new ones when
    // keys are pressed quickly.
    Tweens::Cancel(*_logo);
    Tweens::Cancel(*_loadingBar->object);
    Tweens::Scale(*_logo, isLoading ? 1 : 0.5f, 0.3f).With(Ease::QuadInOut).Unscaled();
    Tweens::MoveAnchoredY(*_logo, isLoading ? -610 : -275, 0.3f).With(Ease::QuadInOut).Unscaled();
    Tweens::Scale(*_loadingBar->object, float(isLoading), 0.3f).Unscaled();

    // Stages that set no time scale keep the one they find: SignIn reached from Loaded stays at
    // 0.05, or is still on its way there.
    switch (stage) {
    case Loaded:
        return ChangeTimeScale(0.05f, Ease::QuadInOut, 0.1f);
    case SignIn:
        return PopInScreen(*_signinObj);
    case Policies:
        return PopInScreen(*_policiesObj);
    case Nickname:
        ChangeTimeScale(0.05f, Ease::QuadIn);
        PopInScreen(*_nicknameObj);
        return signInLoadingCar->GetAnimator().Trigger("Reset");
    case Landing:
        ChangeTimeScale(1, Ease::QuadIn);
        return signInLoadingCar->GetAnimator().Trigger("Land");
    }
}

void SignInGraphicsTester::ChangeTimeScale(float to, Ease ease, float delay) {
    Tweens::Cancel(*this);
    Tweens::Value(this, Clock::TimeScale(), to, 1, Clock::SetTimeScale).Delay(delay).With(ease).Unscaled();
}

void SignInGraphicsTester::PopInScreen(Object& screen) {
    // Shrunk before it is switched on, so it does not show at full size first.
    screen.transform.SetLocalScale(0.95f);
    screen.SetActive(true);
    Tweens::Scale(screen, 1, 0.2f).With(Ease::Spring).Unscaled();
}
