#include "game/ui/popups/TextViewer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/ui/message/MessageTop.h"

REGISTER_COMPONENT(TextViewer);

void TextViewer::SetContent(const std::string& headline, const std::string& body) {
    _headline->SetText(headline);
    _body->SetText(body);
}

void TextViewer::PopIn() {
    _popObj->transform.SetLocalScale({0.95f, 0.95f, 1});
    Tweens::Scale(*_popObj, 1, 0.2f).With(Ease::Spring);
    _messageTop->PopTopObj();
}

void TextViewer::Bttn_Back() { object->Destroy(); }
