#include "game/visuals/cars/CarMaterialSwap.h"
#include "engine/core/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text3D.h"
#include "game/core/ExtensionMethods.h"
#include "game/data/cars/CarAssets.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(CarMaterialSwap);

using ExtensionMethods::SwapOutMaterials;

const CarMaterials* CarMaterialSwap::Materials() const { return materials.Get(); }

void CarMaterialSwap::OnStarted() {
    if (runOnStart) OnCarModelSpawned(object->GetInChildren<Car3DModel>());
}

void CarMaterialSwap::OnCarModelSpawned(Car3DModel* model) {
    if (!model) return;
    // Making the wheels gives the model copies of its materials, which would replace the shared ones.
    if (materials || overrideCarColor) model->InstantiateDefaultWheels(true);
    if (swapOnlyCarColor || !materials)
        return SwapOutMaterials(model->GetCarBodyRenderer(), {{"carcolor", overrideCarColor}});
    SwapBody(*model);
    SwapWheels(*model);
    if (!lightsOn) SwapLights(*model);
}

void CarMaterialSwap::SwapBody(Car3DModel& model) const {
    SwapOutMaterials(model.GetCarBodyRenderer(),
                     {{"carcolor", overrideCarColor ? overrideCarColor : Random::Of(materials->carColors)},
                      {"glass", materials->windowMaterial},
                      {"details", materials->detailsMaterial},
                      {"props", materials->PropsMaterial},
                      {"accessories", materials->AccessoriesMaterial}});
}

void CarMaterialSwap::SwapWheels(Car3DModel& model) const {
    for (Object* wheel : model.GetAllWheels())
        for (Renderer* renderer : wheel->GetAllInChildren<Renderer>())
            SwapOutMaterials(*renderer, {{"details", materials->detailsMaterial},
                                         {"accessories", materials->accessoriesMaterial},
                                         {"wheel", materials->wheelsMaterial}});
}

void CarMaterialSwap::SwapLights(Car3DModel& model) const {
    model.lightsOn = false;
    model.RemoveLights(true);
    std::vector<ExtensionMethods::MaterialStringPair> swaps;
    for (auto* lamp :
         {"lightsfrontcylinder", "lightsrearcylinder", "lightsfrontinterior", "lightsrearinterior"})
        swaps.push_back({lamp, materials->detailsMaterial});
    swaps.push_back({"plate", materials->carColors.at(0)});
    SwapOutMaterials(model.GetCarBodyRenderer(), swaps);
    for (auto& plate : model.plates)
        if (auto* renderer = plate->object->GetInChildren<MeshRenderer>()) SwapOutMaterials(*renderer, swaps);
}
