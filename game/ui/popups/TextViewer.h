#pragma once
#include "engine/scene/Component.h"

class MessageTop;
class Text;

// Shows a long text, such as the credits.
class TextViewer : public Component {
public:
    void SetContent(const std::string& headline, const std::string& body);
    void PopIn();
    void Bttn_Back();

private:
    Ref<Text> _body, _headline;
    Ref<Object> _popObj;
    Ref<MessageTop> _messageTop;

    SCENE_FIELDS(_body, _headline, _popObj, _messageTop)
    SCENE_OPERATIONS(Bttn_Back)
};
