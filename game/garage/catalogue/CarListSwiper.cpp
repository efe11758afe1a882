#include "game/garage/catalogue/CarListSwiper.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/pages/SwipableTopElement.h"

REGISTER_COMPONENT(CarListSwiper, SwipableMenu);

void CarListSwiper::OnSwipe(SwipeDirection direction) {
    if (direction == SwipeDirection::RIGHT) ChangeScreen(Catalogue);
    if (direction == SwipeDirection::LEFT) ChangeScreen(Cars);
}

void CarListSwiper::ChangeScreen(int page) {
    if (page == currentTopElement || MVMessage::IsShowingMessage()) return;
    SwipableMenu::ChangeScreen(page);
    currentScreenX = MVscreenresolutionHelper::LocalScreenWidth() * float(screenPositions.at(size_t(page)));
    TooltipsHandler::HideTooltips();
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    screenTweening = true;
    Tweens::Cancel(*moveScreenObj);
    Tweens::MoveAnchoredX(*moveScreenObj, currentScreenX, 0.2f).With(Ease::QuadOut).OnComplete([this] {
        screenTweening = false;
    });
}

void CarListSwiper::Bttn_ChangeScreen(int page) {
    if (page != currentTopElement) return ChangeScreen(page);
    int level = MVManagers::MyPlayer()->driver_progression->workshop_level;
    std::string text =
        page == Catalogue ? Localized("catalogue_tap") : MVCarHandler::ExplainWorkshopLevel(level);
    TooltipsHandler::ShowTooltip(text, *topElements.at(size_t(page))->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(40)
        .SetSecondAxisOffset(page == Catalogue ? -22.5f : -65)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}
