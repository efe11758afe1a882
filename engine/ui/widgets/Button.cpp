#include "engine/ui/widgets/Button.h"

REGISTER_COMPONENT(Button);

void Button::OnPointerClick(const PointerEvent&) {
    if (interactable) OnClick.Raise();
}
