#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Image;
class Text;
struct Car;

// How good a car is all in all: one to five stars.
class CarRank : public Component {
public:
    void SetToCar(const Ptr<Car>& car);
    void Bttn_CarRankTooltip();

private:
    Ref<Text> _rankText;
    Ref<Object> _rankBackground;
    Ref<Image> _rankBackgroundImage, _rankArrowImage;

    SCENE_FIELDS(_rankText, _rankBackground, _rankBackgroundImage, _rankArrowImage)
    SCENE_OPERATIONS(Bttn_CarRankTooltip)
};
