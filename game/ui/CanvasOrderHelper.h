#pragma once
#include "engine/scene/Component.h"

class Canvas;

// What lies over what, for all canvases that are drawn over the screens.
enum class CanvasOrder {
    SCREEN = 0,
    INTRO = 6,
    BACK_BUTTON = 30,
    MESSAGE = 40,
    RESOURCES = 45,
    TOOLTIP = 50,
    LOADING = 60
};
ENUM_NAMES(CanvasOrder, SCREEN, INTRO, BACK_BUTTON, MESSAGE, RESOURCES, TOOLTIP, LOADING)

// Gives a canvas its order by name.
class CanvasOrderHelper : public Component {
public:
    static int GetSortingOrder(CanvasOrder order, int offset = 0) { return int(order) + offset; }

    Ref<Canvas> _thisCanvas; // none: the own one
    CanvasOrder sortingOrder = CanvasOrder::SCREEN;
    int orderOffset = 0;

    // Already now, so that no frame is drawn in the wrong order; code that adds one fills it until its start.
    void OnCreated() override { Apply(); }
    void OnStarted() override { Apply(); }

private:
    void Apply();

    SCENE_FIELDS(_thisCanvas, sortingOrder, orderOffset)
};
