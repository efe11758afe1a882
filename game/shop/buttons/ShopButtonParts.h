#pragma once
#include "game/shop/buttons/ShopButton.h"

class CarNameAndTag;
class LevelCircle;

// The card of an offer of parts. Its ring pulses once, when it has come into the middle of the screen.
class ShopButtonParts : public ShopButton {
public:
    Ref<CarNameAndTag> carNameAndTag;
    Ref<TextureImage> carRawImage;
    Ref<Image> carTagImage;
    Ref<LevelCircle> levelCircle;
    std::string uni_key; // whose picture it shows; drawing one takes a moment, so it is asked for late
    int amount = 0;

    // What the player holds by now; bought ones are among that.
    void FollowPlayer();
    void Bttn_ClickParts();

    void OnStarted() override;
    void OnUpdate() override;

private:
    bool _instantiated = false;
    double _startTime = 0;

    SCENE_FIELDS(carNameAndTag, carRawImage, carTagImage, levelCircle)
    SCENE_OPERATIONS(Bttn_ClickParts)
};
