#pragma once
#include "engine/scene/Component.h"

class Car3DModel;

// Poses a car in the scenery: its wheels and its body take the places of other objects.
class MoveWheelsAndBody : public Component {
public:
    void MoveBodyAndWheels(Car3DModel* car);

private:
    std::vector<Ref<Object>> _wheelTransforms; // one for each wheel
    Ref<Object> _bodyTransform;                // none: the body stays

    SCENE_FIELDS(_wheelTransforms, _bodyTransform)
    SCENE_OPERATIONS(MoveBodyAndWheels)
};
