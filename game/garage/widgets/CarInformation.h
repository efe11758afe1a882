#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Text;
struct Car;

// What there is to tell of a car's type.
class CarInformation : public Component {
public:
    void SetToCar(const Ptr<Car>& car);

private:
    Ref<Text> _productionPeriod, _description;

    SCENE_FIELDS(_productionPeriod, _description)
};
