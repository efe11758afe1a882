#pragma once
#include "engine/scene/Component.h"

class CanvasGroup;
class DizivUzerController;

// Tells a player whose car stands and waits that it takes a finger on the screen.
class TouchHint : public Component {
public:
    void OnUpdate() override;

private:
    Ref<DizivUzerController> dizivUzerController;
    Ref<Object> hintObj;
    Ref<CanvasGroup> speedometer; // gives way
    float idleTime = 0;           // game seconds

    SCENE_FIELDS(dizivUzerController, hintObj, speedometer)
};
