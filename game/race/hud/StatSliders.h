#pragma once
#include "engine/scene/Component.h"

class DizivUzerController;
class Slider;

// For developers: a test drive with other stats than the car's.
class StatSliders : public Component {
public:
    void ShowStats();
    void OnSetSlider();

private:
    Ref<DizivUzerController> dizivUzerController;
    Ref<Slider> topSpeedSlider, accelerationSlider, handlingSlider;

    SCENE_FIELDS(dizivUzerController, topSpeedSlider, accelerationSlider, handlingSlider)
    SCENE_OPERATIONS(OnSetSlider)
};
