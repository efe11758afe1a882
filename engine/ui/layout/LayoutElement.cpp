#include "engine/ui/layout/LayoutElement.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(LayoutElement);

void LayoutElement::OnFieldAnimated() { object->GetRect().MarkForLayout(); }

void LayoutElement::SetPreferredHeight(std::optional<float> height) {
    if (height == preferredHeight) return;
    preferredHeight = height;
    object->GetRect().MarkForLayout();
}

void LayoutElement::SetIgnored(bool ignored) {
    if (ignored == ignoreLayout) return;
    ignoreLayout = ignored;
    object->GetRect().MarkForLayout();
}
