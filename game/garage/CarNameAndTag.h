#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Image;
class Text;
struct Car;
struct UniCar;

// The name of a car's type beside the sign of what it is good at, and the nickname that the player gave it.
class CarNameAndTag : public Component {
public:
    void SetToCar(const Ptr<Car>& car);
    void SetToUnicar(const UniCar& unicar);
    void SetCarNickname(const Car& car);

private:
    Ref<Image> _carTagImage, _unicarImage;
    Ref<Text> _nickname;

    SCENE_FIELDS(_carTagImage, _unicarImage, _nickname)
};
