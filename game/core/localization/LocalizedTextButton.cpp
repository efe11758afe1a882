#include "game/core/localization/LocalizedTextButton.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"

REGISTER_COMPONENT(LocalizedTextButton, LocalizedTextItem);

void LocalizedTextButton::UpdateText() {
    LocalizedTextItem::UpdateText();
    if (!parentRecttransform) return;
    Layout::Rebuild(*object);
    parentRecttransform->GetRect().SetWidth(object->GetRect().Size().x + spacing);
}
