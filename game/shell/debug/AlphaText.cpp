#include "game/shell/debug/AlphaText.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/races/MVOnboarding.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(AlphaText);

void AlphaText::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
    label->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
    OnChangeScene(SCENES::MVFirstScene);
}

void AlphaText::OnStarted() {
    MVSceneloader::instance->onSceneLoaded.Add(this, [this](SCENES scene) { OnChangeScene(scene); });
}

static float BadgeHeight(SCENES scene) {
    if (scene == SCENES::MVFirstScene) return -50;
    if (scene == SCENES::MVCarList) return 135;
    bool isFirstStep =
        MVManagers::MyPlayer() && MVOnboarding::GetCurrentState() < MVOnboarding::OnboardingState::FIRSTRACE;
    return scene == SCENES::MVLobby && !isFirstStep ? 200 : 50;
}

void AlphaText::OnChangeScene(SCENES scene) {
    Tweens::Cancel(*_alphaTextTransform);
    Tweens::MoveAnchored(*_alphaTextTransform, {13, BadgeHeight(scene)}, 0.2f).With(Ease::QuadInOut);
}
