#pragma once
#include "game/progression/toolbox/cards/ToolboxCard.h"

class CarNameAndTag;
class LevelCircle;
class TextureImage;

// The parts of a car type. A ring slides out and shows how far they bring its car.
class ToolboxCard_Parts : public ToolboxCard {
public:
    // A car type that the game does not know shows only the amount.
    void SetToParts(const std::string& unikey, int amount) override;

private:
    void OnMovedUp() override;

    Ref<Image> _tagBackground;
    Ref<TextureImage> _carImage;
    Ref<CarNameAndTag> _carNameAndTag;
    Ref<LevelCircle> _levelCircle;

    SCENE_FIELDS(_tagBackground, _carImage, _carNameAndTag, _levelCircle)
};
