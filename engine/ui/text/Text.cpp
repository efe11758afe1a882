#include "engine/ui/text/Text.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasPainter.h"

REGISTER_COMPONENT(Text, Graphic);

Rect Text::TextBox() const { return object->GetRect().GetRect(); }
void Text::TextChanged() { object->GetRect().MarkForLayout(); }

float Text::PreferredSize(int axis) const {
    return axis == 0 ? TextWidth() : TextHeight(object->GetRect().Size().x);
}

void Text::Draw(const CanvasPainter& painter) const { painter.DrawText(material, Placed()); }
