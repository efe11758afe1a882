#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class CarImage;
class CarNameAndTag;
class CarStats;
class MVButton;
struct Car;

// One of the player's cars as a card to press.
class BaseCarButton : public Component {
public:
    Ref<MVButton> carButton;
    std::string carID;

    virtual void SetToCar(const Ptr<Car>& car);
    void SetGrayscale(bool set);
    void UpdateCarImage();

protected:
    // Nothing is missing for it, or only tools.
    static bool OffersLevelUp(const Car& car);

    Ref<CarImage> carImage;
    Ref<CarNameAndTag> carNameAndTag;
    Ref<CarStats> carStats;
    Ref<Object> fav_bttn; // optional

    SCENE_FIELDS(carButton, carImage, carNameAndTag, carStats, fav_bttn)
};
