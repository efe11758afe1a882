#pragma once
#include "engine/ui/widgets/ScrollView.h"

// A list that may lie on a page that is swiped: a finger that goes along it turns no page, however slanted
// its way.
class ScrollRectSwipe : public ScrollView {
public:
    bool OnDragStart(const PointerEvent& event) override;
};
