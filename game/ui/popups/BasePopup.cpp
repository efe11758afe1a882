#include "game/ui/popups/BasePopup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/ui/Cover.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/MessageTop.h"

REGISTER_COMPONENT(BasePopup);

static std::vector<Ref<BasePopup>> openPopups;

static bool IsGone(const Ref<BasePopup>& popup) { return !popup || !popup->object->IsActiveInScene(); }

void BasePopup::SetPopup(bool set) {
    if (_tweening) return;
    _tweening = true;
    if (!Get<Cover>()) object->Add<Cover>().kind = Cover::Kind::TASK;
    if (std::exchange(isActive, set) != set) GiveOrTakeBackButton();
    object->SetActive(true);
    if (set) _messageTop->PopTopObj();
    SetBackground(set);
    Tweens::Scale(*_popupPanel, float(set), 0.15f).With(Ease::Spring).Unscaled().OnComplete([this] {
        _tweening = false;
    });
}

// Two fingers can open two popups, and these close in any order, or are hidden with their screen.
void BasePopup::GiveOrTakeBackButton() {
    static bool wasBackActive = false;
    MVSceneloader& loader = *MVSceneloader::instance;
    std::erase_if(openPopups, [this](auto& popup) { return popup == this || IsGone(popup); });
    if (isActive && openPopups.empty()) wasBackActive = loader.sceneLoaderBackBttn->IsActive();
    if (isActive) openPopups.emplace_back(this);
    loader.ShowBackButton(wasBackActive && openPopups.empty()); // not where a new scene has none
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
