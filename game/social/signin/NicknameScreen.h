#pragma once
#include "engine/scene/Component.h"

class Image;
class InputField;
class MVButton;
class MVInputfield;

// Where a name is typed. Its confirm button appears once there is enough of one.
class NicknameScreen : public Component {
public:
    // Once the screen is switched on. What was typed before stays.
    void Open(bool showBack);
    std::string Name() const;
    // While the backend is asked, nothing can be confirmed.
    void SetWaiting(bool set);
    // Tells what is wrong, and lets the player try again.
    void ShowError(const std::string& text);
    // The return key confirms.
    void OnEndEdit();

private:
    void OnDisplayNameChange(InputField& field);
    void ShowConfirmButton(bool shown);

    bool _nicknameBttnLarge = false, isWaiting = false;

    Ref<MVInputfield> nicknameField;
    Ref<MVButton> confirmBttn;
    Ref<Image> confirmBackground;
    Ref<Object> backBttn;
    Ref<Object> rules; // errors appear in their place

    SCENE_FIELDS(nicknameField, confirmBttn, confirmBackground, backBttn, rules)
    SCENE_OPERATIONS(OnEndEdit)
};
