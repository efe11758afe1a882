#pragma once
#include "engine/ui/layout/LayoutGroup.h"

// Children one after another, in the size of their rectangles or the one that their LayoutElement asks for.
class Line : public LayoutGroup {
public:
    float ContentSize(int axis) const override;
    void PlaceChildren(int axis) override;

protected:
    virtual int MainAxis() const = 0;

private:
    float spacing = 0;
    bool stretch = false; // children take the whole width of a column, the whole height of a row

    SCENE_FIELDS(spacing, stretch)
};

class Row : public Line {
    int MainAxis() const override { return 0; }
    SCENE_FIELDS()
};

class Column : public Line {
    int MainAxis() const override { return 1; }
    SCENE_FIELDS()
};
