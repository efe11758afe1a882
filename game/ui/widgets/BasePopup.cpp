#include "game/ui/widgets/BasePopup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/shell/MVSceneloader.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/MessageTop.h"

REGISTER_COMPONENT(BasePopup);

void BasePopup::SetPopup(bool set) {
    if (_tweening) return;
    _tweening = true;
    isActive = set;
    Object& backButton = *MVSceneloader::instance->sceneLoaderBackBttn;
    object->SetActive(true);
    if (set) {
        _messageTop->PopTopObj();
        _wasBackActive = backButton.IsActive();
        backButton.SetActive(false);
    } else {
        backButton.SetActive(_wasBackActive);
    }
    SetBackground(set);
    Tweens::Scale(*_popupPanel, float(set), 0.15f).With(Ease::Spring).Unscaled().OnComplete([this] {
        _tweening = false;
    });
}

void BasePopup::SetBackground(bool set) {
    Tweens::Cancel(*_backgroud);
    _backgroud->FadeTo(set ? 0.4f : 0, 0.2f).With(Ease::QuadInOut).Unscaled().OnComplete([this, set] {
        object->SetActive(set);
    });
}

void BasePopup::Bttn_Back() {
    SetPopup(false);
    TooltipsHandler::HideTooltips();
}
