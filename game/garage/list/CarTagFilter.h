#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/data/Enums.h"

class CarListTagButton;
class Image;
class Text;

// The garage's tag buttons, and the header that names the chosen tag above the rows.
class CarTagFilter : public Component {
public:
    Event<GameVehicleTag> onChoose;

    void CreateTagButtons();
    void ShowChosen(GameVehicleTag chosen);
    // Each button tells how many of its cars are new.
    void CheckBrands();

    void Bttn_AllCars() { onChoose.Raise(GameVehicleTag::Unknown); }

private:
    AssetPtr<Template> tagTemplate;
    Ref<Object> tagListParent;
    Color brandActiveColor, brandInactiveColor;
    Ref<Object> speceficBrandObj;
    Ref<Image> brandImage;
    Ref<Text> brandName, brandDescription;

    std::vector<std::pair<GameVehicleTag, Ref<CarListTagButton>>> tagButtons;

    SCENE_FIELDS(tagTemplate, tagListParent, brandActiveColor, brandInactiveColor, speceficBrandObj,
                 brandImage, brandName, brandDescription)
    SCENE_OPERATIONS(Bttn_AllCars)
};
