#pragma once
#include "engine/scene/Component.h"

class Car3DModel;

// A view of the workshop. The car turns a part towards it, so that the room always stays behind the car.
class WorkshopCamera : public Component {
public:
    void Show(Car3DModel& car);

private:
    Object* FindPart(Car3DModel& car) const;

    std::string part; // a mount point, "plate" or "wheel"; without one the whole car is shown
    float radius = 1; // of what is seen around the part
    float yaw = 0;    // of the car

    Ref<Object> marker;

    SCENE_FIELDS(part, radius, yaw)
};
