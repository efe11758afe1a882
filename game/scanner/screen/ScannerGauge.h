#pragma once
#include "engine/scene/Component.h"

class Image;

// The ring of charges around the scan button: five steps, of which the last is the extra slot's.
class ScannerGauge : public Component {
public:
    void UpdatePowerSlots();
    // Lets the charging step creep on, and asks the backend once it should be full.
    void UpdateRefillTimer();

    void OnUpdate() override { UpdateRefillTimer(); }

private:
    void LerpPowerSlots(float target);
    void SetFill(float share);

    std::vector<Ref<Image>> powerSlots, powerSlotsBackground;
    std::vector<Ref<Image>> highlightSlots; // the first turns to the charging step, the second fills it
    Ref<Object> powerSlotsExtra;            // in the place of the missing step

    int currentTextId = -1; // the charging step, counted from the end
    double lastGetScannerSlots = 0;

    SCENE_FIELDS(powerSlots, powerSlotsBackground, highlightSlots, powerSlotsExtra)
};
