#include "game/ui/loading/CustomLoadScreenLobby.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(CustomLoadScreenLobby, CustomLoadScreen);

static constexpr float MoveTime = 0.1f;

static void MoveUp(Object& object, float way) {
    Tweens::MoveAnchoredY(object, object.GetRect().AnchoredPosition().y + way, MoveTime);
}

void CustomLoadScreenLobby::OnCreated() {
    if (!MVSceneloader::instance) return;
    if (defaultOnMain) MVSceneloader::instance->SetDefaultLoadScreenOnMain(this);
    object->SetActive(false);
}

void CustomLoadScreenLobby::OnStartLoad() {
    CustomLoadScreen::OnStartLoad();
    for (size_t i = 0; i < std::min(moveRectsStart.size(), moveRectsEnd.size()); ++i)
        Tweens::Move(*moveRectsStart[i], moveRectsEnd[i]->transform.Position(), MoveTime).With(Ease::QuadOut);
    if (buttonObj) MoveUp(*buttonObj, 40);
    if (circleObj) {
        Tweens::Scale(*circleObj, 1.75f, MoveTime).With(Ease::QuadOut);
        Image& circle = *circleObj->Get<Image>();
        circle.SetAlpha(1);
        circle.FadeTo(0, MoveTime).With(Ease::QuadOut);
    }
    if (!delayedScaleObj) return;
    Tween& growth = Tweens::Scale(*delayedScaleObj, 1, 0.2f).Delay(1.5f).With(Ease::QuadOut);
    if (Clock::TimeScale() != 1) growth.Unscaled();
}

void CustomLoadScreenLobby::OnLoadDone() {
    CustomLoadScreen::OnLoadDone();
    if (buttonObj) MoveUp(*buttonObj, -250);
}
