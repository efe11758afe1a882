#include "engine/ui/layout/Line.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(Line, LayoutGroup);
REGISTER_COMPONENT(Row, Line);
REGISTER_COMPONENT(Column, Line);

float Line::ContentSize(int axis) const {
    float sum = 0, most = 0;
    int count = 0;
    for (const Object* child : object->Children()) {
        if (!Places(*child)) continue;
        float size = SizeOf(*child, axis);
        sum += size;
        most = std::max(most, size);
        ++count;
    }
    return PaddingOf(axis) + (axis == MainAxis() ? sum + spacing * float(std::max(count - 1, 0)) : most);
}

void Line::PlaceChildren(int axis) {
    float share = ShareOf(align)[axis], room = RoomFor(axis);
    float start = PaddingBefore(axis);
    if (axis == MainAxis()) start += (room - (ContentSize(axis) - PaddingOf(axis))) * share;
    for (Object* child : object->Children()) {
        if (!Places(*child)) continue;
        float size = SizeOf(*child, axis);
        if (axis == MainAxis()) {
            Put(*child, axis, start, size);
            start += size + spacing;
        } else if (stretch) {
            Put(*child, axis, start, room);
        } else {
            Put(*child, axis, start + (room - size) * share, size);
        }
    }
}
