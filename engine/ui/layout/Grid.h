#pragma once
#include "engine/ui/layout/LayoutGroup.h"

// Children in rows of equal cells.
class Grid : public LayoutGroup {
public:
    void SetCellSize(const Vec2& size) { Change(cellSize, size); }

    float ContentSize(int axis) const override;
    void PlaceChildren(int axis) override;

private:
    int Columns() const;
    int Count() const;

    Vec2 cellSize{100, 100}, spacing{0, 0};
    int columns = 0; // as many as fit

    SCENE_FIELDS(cellSize, spacing, columns)
};
