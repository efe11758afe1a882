#pragma once
#include "engine/core/Event.h"
#include "game/garage/list/BaseCarButton.h"

class CanvasGroup;
class LayoutElement;
class StatsRating;
class Text;

// A car that is like the one in the profile. It unfolds to compare the two, and can be scrapped from there.
class CarSimilarButton : public BaseCarButton {
public:
    Event<> onScrapped; // the parts held of its type have changed

    void SetToCar(const Ptr<Car>& car) override;
    void CompareToCar(const Ptr<Car>& thisCar, const Ptr<Car>& compareCar);
    // -2 to 2.
    static int CompareValues(float thisValue, float compararValue);

    void ExtendButton();
    void Bttn_ScrapThisCar();

private:
    void SetHeightTo(float newHeight, float canvasAlpha);
    void ScrapYes();

    Ref<MVButton> scrapBttn;
    Ref<CarStats> baseCarStats;
    Ref<Text> tagText;
    Ref<LayoutElement> buttonLayoutElement;
    Ref<CanvasGroup> canvasGroup; // of what is unfolded
    Ref<Object> extendedBar;
    Ref<StatsRating> accelerationRating, speedRating, handlingRating;
    bool isExtended = false;

    SCENE_FIELDS(scrapBttn, baseCarStats, tagText, buttonLayoutElement, canvasGroup, extendedBar,
                 accelerationRating, speedRating, handlingRating)
    SCENE_OPERATIONS(ExtendButton, Bttn_ScrapThisCar)
};
