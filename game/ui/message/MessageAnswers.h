#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

class MVButton;

// The buttons of a message: two stand beside each other, a third one below.
class MessageAnswers : public Component {
public:
    // For whatever closes the message that comes up now.
    static std::function<void()> Answer(std::function<void()> action, bool isChoice = false);
    void SetToMessage(const MVMessageInstance& message);
    void CanInteractWithButtons(bool set);
    // When the player stops typing in the message's field: the enter key presses the first button.
    void OnEndEdit();

private:
    void SetButtonToStyle(MVButton& button, ButtonStyle style);
    void ShowCamera(MVButton* onButton);
    void Place(size_t count);

    std::vector<Ref<MVButton>> _messageButtons;
    Ref<Object> _cameraImage;

    SCENE_FIELDS(_messageButtons, _cameraImage)
    SCENE_OPERATIONS(OnEndEdit)
};
