#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class ButtonColor;
class ButtonHighlight;
class ButtonHold;
class Image;
class Text;

// The game's button: its top stands above a darker bottom, goes flat under the finger and springs back. Only
// then it clicks.
class MVButton : public Component {
public:
    // How high the top stands.
    enum class ButtonThickness { PRESSED = 0, EXTRASMALL = 3, SMALL = 6, LARGE = 12 };
    enum class ButtonSound { NONE, FORWARD, BACK, CUSTOM };

    SceneEvent OnAnimateUpCompleted; // the click

    ButtonHold& GetButtonHold();
    void SetInteractable(bool interactable);

    // For a button without a label or an icon they write a warning.
    void SetButtonText(const std::string& text);
    void SetButtonIcon(const AssetPtr<Sprite>& icon);
    // None for a button without one.
    Object* GetButtonLabel() const;
    ButtonThickness CurrentButtonThickness() const { return _buttonThickness; }
    void SetIgnoreTimeScale(bool ignore) { _ignoreTimescale = ignore; }

    // Held down, it can't be pressed.
    void SetIsPressed(bool down);
    // The same; a tap on it then runs the action.
    void SetToPressedWithFunction(std::function<void()> action);

    void SetColor(const ButtonColor& colors);
    void SetColor(const Color& color);
    void SetColor(const Color& top, const Color& bottom);
    void SetAlpha(float alpha);
    void SetDefaultColor();
    void ClearOnStartColor() { _onStartColor = nullptr; }

    // Colours the button, and lets a shine run over it.
    void SetHighlightColor();
    // The shine alone. It ends after one run when it disables itself.
    void SetHighlight(bool autoDisable);
    void DisableHighlight();
    void DisableHighlightSparks();
    void SetToCircleButtonHighlight();

    // For makers of buttons: lays the top over the whole of it, at the height that it should have.
    void FixButton();

    void OnCreated() override { SetUp(); }
    void OnDisabled() override;

private:
    void SetUp();
    void OnPress();
    void OnRelease();
    void OnEnter();
    void OnExit();
    void MoveTop(float to, float seconds);
    void AnimateDown() { MoveTop(0, 0); }
    void AnimateUp();
    void PlaySound() const;
    void Click();

    static inline Ref<MVButton> currentButton; // released last

    AssetPtr<ButtonColor> _onStartColor;
    ButtonThickness _buttonThickness = ButtonThickness::SMALL;
    ButtonSound buttonSound = ButtonSound::FORWARD;
    bool _ignoreTimescale = false;
    Ref<Image> buttonTop, buttonBottom, _buttonIcon;
    Ref<Text> _buttonText;
    Ref<Object> _highlightOverwriteImage; // carries the shine in place of the top

    Ref<ButtonHold> buttonHold;
    Ref<ButtonHighlight> highlightObj;
    unsigned coverAtPress = 0;
    bool isHovering = false, isPressing = false, _isSetToDown = false, _instantiated = false;

    SCENE_FIELDS(OnAnimateUpCompleted, _onStartColor, _buttonThickness, buttonSound, _ignoreTimescale,
                 buttonTop, buttonBottom, _buttonIcon, _buttonText, _highlightOverwriteImage)
};
ENUM_NAMES(MVButton::ButtonThickness, PRESSED, EXTRASMALL, SMALL, LARGE)
ENUM_NAMES(MVButton::ButtonSound, NONE, FORWARD, BACK, CUSTOM)
