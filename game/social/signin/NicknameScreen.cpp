#include "game/social/signin/NicknameScreen.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Utf8.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/account/NameRules.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/social/MVSignin.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/widgets/MVInputfield.h"

REGISTER_COMPONENT(NicknameScreen);

void NicknameScreen::Open(bool showBack) {
    nicknameField->SetOnInputChange([this](InputField& field) { OnDisplayNameChange(field); });
    nicknameField->SetColor(MVManagers::instance->colorHandler->buttonColorBlue->baseColor);
    nicknameField->SetMaxTextLimit(NameRules::lettersMax);
    backBttn->SetActive(showBack);
    confirmBttn->object->SetActive(false);
    confirmBttn->object->transform.SetLocalScale({0, 0, 1});
    confirmBackground->SetAlpha(0);
    _nicknameBttnLarge = false;
    SetWaiting(false);
    OnDisplayNameChange(nicknameField->GetInputField());
    nicknameField->GetInputField().Focus();
}

std::string NicknameScreen::Name() const {
    return ExtensionMethods::Trim(nicknameField->GetInputField().GetText());
}

void NicknameScreen::SetWaiting(bool set) {
    isWaiting = set;
    confirmBttn->SetInteractable(!set);
    nicknameField->HideError();
}

void NicknameScreen::ShowError(const std::string& text) {
    SetWaiting(false);
    rules->SetActive(false);
    nicknameField->OnError(text, WhileAlive(this, [this] { rules->SetActive(true); }));
}

void NicknameScreen::OnEndEdit() {
    if (Input::WasConfirmed() && !isWaiting) confirmBttn->OnAnimateUpCompleted.Raise();
}

void NicknameScreen::OnDisplayNameChange(InputField& field) {
    NameRules::FilterField(field);
    nicknameField->HideError();
    bool isLong = Utf8::Length(field.GetText()) >= NameRules::lettersMin;
    if (isLong != _nicknameBttnLarge) ShowConfirmButton(isLong);
}

void NicknameScreen::ShowConfirmButton(bool shown) {
    _nicknameBttnLarge = shown;
    Object& button = *confirmBttn->object;
    Tweens::Cancel(button);
    Tweens::Cancel(*confirmBackground);
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    if (shown) {
        button.SetActive(true);
        Tweens::Scale(button, 1, 0.2f).With(Ease::Spring).Unscaled();
        confirmBackground->FadeTo(MVSignin::backgroundAlpha, 0.15f).With(Ease::QuadInOut).Unscaled();
        confirmBttn->SetHighlight(true);
    } else {
        Tweens::Scale(button, 0, 0.2f).With(Ease::QuadIn).Unscaled().OnComplete([&button] {
            button.SetActive(false);
        });
        confirmBackground->FadeTo(0, 0.15f).Delay(0.05f).With(Ease::QuadInOut).Unscaled();
    }
}
