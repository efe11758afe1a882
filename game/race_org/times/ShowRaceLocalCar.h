#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class CarImage;
class CarNameAndTag;
class Text;
struct Car;

// A row with one of the player's cars and its best time in a race.
class ShowRaceLocalCar : public Component {
public:
    // It hides when the player has the car no longer.
    void SetToCar(const Ptr<Car>& car, float time);

private:
    Ref<CarNameAndTag> _carNameAndTag;
    Ref<CarImage> _carImage;
    Ref<Text> carRaceTime_text;

    SCENE_FIELDS(_carNameAndTag, _carImage, carRaceTime_text)
};
