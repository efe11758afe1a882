#pragma once
#include "engine/ui/widgets/ScrollView.h"

// A list on a page that is swiped: the page stays while the list scrolls.
class ScrollRectSwipe : public ScrollView {
public:
    bool IsScrolling() const { return IsDragged(); }
};
