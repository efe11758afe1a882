#pragma once
#include "engine/scene/Object.h"

class CarController;
class DizivUzerController;
class Image;
class Text;
struct Touch;

// Follows the finger and shows the speed around it.
class Speedometer : public Component {
public:
    void Show();
    void Hide();
    void SetPaused(bool set);

    void OnCreated() override;
    void OnLateUpdate() override;

private:
    void FollowTouch(const Touch& touch);
    void ShowNeedle(float currentSpeed, bool isAccelerating);
    void ShowNumber(const CarController& car, float randomAdd);

    Ref<DizivUzerController> dizivUzerController;
    Ref<Object> speedometerGraphics; // all but the finger's mark
    Ref<Object> speedometerFingerObj, speedometerArrow;
    Ref<Text> speedometerText, speedometerUnit;
    Ref<Image> speedometerRevolutions;

    bool isOnButton = false; // the finger was put down there
    float sizeLerp = 0, arrowRotation = 0, fillAmount = 0;

    SCENE_FIELDS(dizivUzerController, speedometerGraphics, speedometerFingerObj, speedometerArrow,
                 speedometerText, speedometerUnit, speedometerRevolutions)
};
