#include "game/visuals/cars/CarRandomColor.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(CarRandomColor);

void CarRandomColor::GetNewRandomColor() {
    auto* model = Get<Car3DModel>();
    if (!model) return;
    auto& palette = MVManagers::instance->colorHandler->carColors;
    AssetPtr<CarColor> color = selectedColor;
    if (!color)
        color = fixedColor > 0 ? palette.at(size_t(fixedColor) % palette.size()) : Random::Of(palette);
    model->SetCarColor(*color);
    model->SetPlate("");
}
