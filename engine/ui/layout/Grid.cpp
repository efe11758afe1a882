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
    int count = Count(), columnCount = std::min(Columns(), count), index = 0;
    for (Object* child : object->Children()) {
        if (!Places(*child)) continue;
        int column = index % columnCount, row = index / columnCount;
        // The last row is aligned as the whole.
        int missing = std::max(0, (row + 1) * columnCount - count);
        float cell = axis == 0 ? float(column) + float(missing) * ShareOf(align).x : float(row);
        Put(*child, axis, start + cell * (cellSize[axis] + spacing[axis]), cellSize[axis]);
        ++index;
    }
}
