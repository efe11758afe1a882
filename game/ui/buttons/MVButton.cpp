#include "game/ui/buttons/MVButton.h"
#include "engine/core/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/Cover.h"
#include "game/ui/buttons/ButtonHighlight.h"
#include "game/ui/buttons/ButtonHold.h"

REGISTER_COMPONENT(MVButton);

static constexpr float UpTime = 0.1f;

void MVButton::SetUp() {
    if (std::exchange(_instantiated, true)) return;
    buttonHold = Get<ButtonHold>();
    if (!buttonBottom) buttonBottom = Get<Image>();
    for (Object* child : object->Children())
        if (!buttonTop) buttonTop = child->Get<Image>();
    buttonHold->OnPress.Add(this, [this] { OnPress(); });
    buttonHold->OnRelease.Add(this, [this] { OnRelease(); });
    buttonHold->OnEnter.Add(this, [this] { OnEnter(); });
    buttonHold->OnExit.Add(this, [this] { OnExit(); });
    MoveTop(buttonHold->IsInteractable() ? float(_buttonThickness) : 0, 0);
    SetDefaultColor();
}

ButtonHold& MVButton::GetButtonHold() {
    SetUp();
    return *buttonHold;
}

void MVButton::SetInteractable(bool interactable) { GetButtonHold().SetInteractable(interactable); }

void MVButton::SetButtonText(const std::string& text) {
    if (_buttonText)
        _buttonText->SetText(text);
    else
        Log::Warning("BUTTON " + object->name + " HAS NOT ASSIGNED BUTTON TEXT!");
}

void MVButton::SetButtonIcon(const AssetPtr<Sprite>& icon) {
    if (!_buttonIcon) return Log::Warning("BUTTON " + object->name + " HAS NOT ASSiGNED BUTTON ICON!");
    _buttonIcon->SetSprite(icon);
    _buttonIcon->SetNativeSize();
}

Object* MVButton::GetButtonLabel() const { return _buttonText ? _buttonText->object : nullptr; }

void MVButton::MoveTop(float to, float seconds) {
    Object& top = *buttonTop->object;
    Tweens::Cancel(top);
    if (seconds == 0) return top.GetRect().SetAnchoredY(to);
    Tween& way = Tweens::MoveAnchoredY(top, to, seconds);
    if (_ignoreTimescale) way.Unscaled();
}

void MVButton::FixButton() {
    SetUp();
    RectTransform& top = buttonTop->object->GetRect();
    top.SetPivot({0, 1});
    top.Set({0, 0}, {1, 1}, {0, 0}, {0, 0});
    MoveTop(buttonHold->IsInteractable() ? float(_buttonThickness) : 0, 0);
}

void MVButton::AnimateUp() {
    PlaySound();
    MoveTop(float(_buttonThickness), UpTime);
}

void MVButton::PlaySound() const {
    if (buttonSound == ButtonSound::FORWARD) MVSoundManager::Play(&MVSoundManager::ss_ButtomClick);
    if (buttonSound == ButtonSound::BACK) MVSoundManager::Play(&MVSoundManager::ss_ButtomBack);
}

void MVButton::OnPress() {
    if (_isSetToDown) return;
    AnimateDown();
    isPressing = true;
    coverAtPress = Cover::Latest();
}

void MVButton::OnRelease() {
    if (_isSetToDown) return;
    isPressing = false;
    if (!isHovering) return; // it went up as the finger left it
    if (buttonHold->IsScrolling()) return MoveTop(float(_buttonThickness), UpTime);
    AnimateUp();
    currentButton = this;
    Tween& wait = Tweens::Call(this, UpTime, [this] { Click(); });
    if (_ignoreTimescale) wait.Unscaled();
}

// What has come since the press keeps the player from the button; and the first of two quick taps may have
// ended its screen.
void MVButton::Click() {
    if (currentButton == this && object->IsActiveInScene() && buttonHold->IsInteractable() &&
        Cover::Latest() <= coverAtPress)
        OnAnimateUpCompleted.Raise();
}

void MVButton::OnEnter() {
    isHovering = true;
    if (isPressing) AnimateDown();
}

void MVButton::OnExit() {
    isHovering = false;
    if (isPressing) AnimateUp();
}

// The finger's way goes on unseen.
void MVButton::OnDisabled() {
    isHovering = false;
    if (std::exchange(isPressing, false)) MoveTop(float(_buttonThickness), 0);
}

void MVButton::SetIsPressed(bool down) {
    SetInteractable(!down);
    _isSetToDown = down;
    isPressing = false;
    if (down)
        AnimateDown();
    else
        AnimateUp();
}

void MVButton::SetToPressedWithFunction(std::function<void()> action) {
    SetIsPressed(true);
    buttonHold->OnInactivePress = std::move(action);
}

void MVButton::SetColor(const ButtonColor& colors) { SetColor(colors.baseColor, colors.buttomColor); }

void MVButton::SetColor(const Color& color) {
    SetColor(color, ColorExtension::SetV(color, std::max(ColorExtension::GetV(color) - 0.2f, 0.0f)));
}

void MVButton::SetColor(const Color& top, const Color& bottom) {
    SetUp();
    buttonTop->SetColor(top);
    buttonBottom->SetColor(bottom);
}

void MVButton::SetAlpha(float alpha) {
    SetUp();
    buttonTop->SetAlpha(alpha);
    buttonBottom->SetAlpha(alpha);
}

void MVButton::SetDefaultColor() {
    if (_onStartColor) SetColor(*_onStartColor);
}

void MVButton::SetHighlightColor() {
    SetColor(*MVManagers::instance->colorHandler->buttonColorHighlight);
    SetHighlight(false);
}

void MVButton::SetHighlight(bool autoDisable) {
    SetUp();
    if (!highlightObj) {
        Object& parent = _highlightOverwriteImage ? *_highlightOverwriteImage : *buttonTop->object;
        Object& shine = MVManagers::instance->colorHandler->highlightPrefab->Instantiate(&parent);
        highlightObj = shine.Get<ButtonHighlight>();
    }
    highlightObj->object->SetActive(true);
    highlightObj->SetAutoDisable(autoDisable);
}

void MVButton::DisableHighlight() {
    if (highlightObj) highlightObj->object->SetActive(false);
}

void MVButton::DisableHighlightSparks() {
    if (highlightObj) highlightObj->DisableSpark();
}

void MVButton::SetToCircleButtonHighlight() {
    if (highlightObj) highlightObj->SetHighlightToCircleForm(object->GetRect().Size().x);
}
