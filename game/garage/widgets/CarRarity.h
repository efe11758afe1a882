#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Image;
class Text;
struct Car;
struct UniCar;

// How rare a car's type is, as a word on its colour.
class CarRarity : public Component {
public:
    void SetToCar(const Ptr<Car>& car);
    void SetToUnicar(const UniCar& unicar);
    void Bttn_CarRarityTooltip();

private:
    Ref<Text> _rarityText;
    Ref<Image> _rarityBackground;

    SCENE_FIELDS(_rarityText, _rarityBackground)
    SCENE_OPERATIONS(Bttn_CarRarityTooltip)
};
