#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class AspectFitter;
class Image;
class Text;
struct Car;
struct UniCar;

// The name of a car's type beside the sign of what it is good at, and the nickname that the player gave it.
class CarNameAndTag : public Component {
public:
    void SetToCar(const Ptr<Car>& car);
    void SetToUnicar(const UniCar& unicar);
    void SetToUnicar(const std::string& uni_key);
    void SetCarNickname(const Car& car);

    // The nickname gets what is left of that width: beside the sign, or beside the type's name.
    void SetNicknameMaxLength(int max);
    void SetCarNicknameSize(float total);
    // The type's name becomes as large as its parent allows.
    void SetFitInParent();
    void SetGrayscale(bool set);

private:
    Ref<Image> _carTagImage, _unicarImage;
    Ref<AspectFitter> _aspectRatioFitter; // of the type's name
    Ref<Text> _nickname;
    bool _setWidthOfNickname = true;

    SCENE_FIELDS(_carTagImage, _unicarImage, _aspectRatioFitter, _nickname, _setWidthOfNickname)
};
