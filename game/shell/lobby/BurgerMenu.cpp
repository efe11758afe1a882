/*
 * Opens and closes the menu by scaling it and fading the shade behind it.
 */
#include "game/shell/lobby/BurgerMenu.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(BurgerMenu);

bool BurgerMenu::IsOpen() const { return object->IsActive(); }

void BurgerMenu::Show() {
    object->SetActive(true);
    burgerMenuObj->transform.SetLocalScale(0);
    MoveTo(1, 0.4f);
}

void BurgerMenu::Hide() { MoveTo(0, 0); }

void BurgerMenu::MoveTo(float scale, float shade) {
    // A fade left over from Hide would otherwise switch the object off after a quick Show.
    Tweens::Cancel(*burgerMenuObj);
    Tweens::Cancel(*_burgerMenuImage);
    Tweens::Scale(*burgerMenuObj, scale, 0.05f).With(Ease::QuadOut);
    // On Hide the object stays active, and IsOpen true, until the fade of 0.2 seconds ends.
    _burgerMenuImage->FadeTo(shade, 0.2f).OnComplete([=, this] { object->SetActive(shade > 0); });
}
