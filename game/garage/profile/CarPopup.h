#pragma once
#include "engine/core/Ptr.h"
#include "game/ui/popups/BasePopup.h"

class CarInformation;
class CarRank;
class ScrollView;
struct Car;

// Shows a car of a player's profile.
class CarPopup : public BasePopup {
public:
    void SetToCar(const Ptr<Car>& car);
    // Back to the beginning of the text.
    void SetAnchoredPos();
    void SetPopup(bool set) override;

private:
    Ref<CarInformation> _carInformation;
    Ref<CarRank> _carRank;
    Ref<Object> _scrollContent;
    Ref<ScrollView> _scrollRect;
    Ref<Image> _carLogo;
    bool _firstOpen = true;

    SCENE_FIELDS(_carInformation, _carRank, _scrollContent, _scrollRect, _carLogo)
};
