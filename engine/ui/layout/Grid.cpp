#include "engine/ui/layout/Grid.h"
#include "engine/scene/Object.h"
#include <algorithm>

REGISTER_COMPONENT(Grid, LayoutGroup);

int Grid::Count() const {
    return int(
        std::ranges::count_if(object->Children(), [&](const Object* child) { return Places(*child); }));
}

int Grid::Columns() const {
    if (columns > 0) return columns;
    // Half a unit more: a room of exactly so many cells must hold them all.
    return std::max(1, int((RoomFor(0) + spacing.x + 0.5f) / std::max(1.0f, cellSize.x + spacing.x)));
}

float Grid::ContentSize(int axis) const {
    int count = Count(), columnCount = Columns();
    int cells = axis == 0 ? std::min(count, columnCount) : (count + columnCount - 1) / columnCount;
    return PaddingOf(axis) + cellSize[axis] * float(cells) + spacing[axis] * float(std::max(cells - 1, 0));
}

void Grid::PlaceChildren(int axis) {
    float free = RoomFor(axis) - (ContentSize(axis) - PaddingOf(axis));
    float start = PaddingBefore(axis) + free * ShareOf(align)[axis];
    int columnCount = Columns(), index = 0;
    for (Object* child : object->Children()) {
        if (!Places(*child)) continue;
        int cell = axis == 0 ? index % columnCount : index / columnCount;
        Put(*child, axis, start + float(cell) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
        ++index;
    }
}
