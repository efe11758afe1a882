#pragma once
#include "engine/scene/Component.h"

class Image;
class MessageTop;

// A small popup of a screen. The shared back button is gone while it is open.
class BasePopup : public Component {
public:
    // Ignored while it opens or closes.
    virtual void SetPopup(bool set);
    virtual void Bttn_Back();
    void SetBackground(bool set);
    bool IsActive() const { return isActive; }

protected:
    Ref<MessageTop> _messageTop;

private:
    void GiveOrTakeBackButton();

    Ref<Image> _backgroud;
    Ref<Object> _popupPanel;
    bool isActive = false, _tweening = false;

    SCENE_FIELDS(_backgroud, _messageTop, _popupPanel)
    SCENE_OPERATIONS(SetPopup, Bttn_Back)
};
