#include "game/garage/profile/CarShowcase.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/stages/Layout3DElement.h"

REGISTER_COMPONENT(CarShowcase);

void CarShowcase::SetToCar(const Ptr<Car>& car) {
    RemoveStage();
    stage = &stageTemplate->Instantiate();
    Layout3DElement& layout = *stage->Get<Layout3DElement>();
    glm::ivec2 pixels = MVscreenresolutionHelper::ToPixels(picture->object->GetRect().Size());
    picture->SetTexture(layout.CreateRenderTexture(pixels.x, pixels.y, 4).Shared());

    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    CarSpawner::SpawnCarModel(cars.Get3DModelRefrence(*car->carData), *layout.carPositions.at(0),
                              [car](Car3DModel& model) {
                                  model.SetCar(*car);
                                  model.SetShouldCheckTrackVariant(false);
                                  CarSpawner::AddRandomCarMovement(model, 1, 0);
                                  CarSpawner::AddWheelRotation(model, 10, 0);
                                  model.GetTransform().SetLocalEuler({0, -25, 0});
                                  Tweens::Rotate(*model.object, NoRotation, 2).With(Ease::QuadOut);
                              });
}

void CarShowcase::RemoveStage() {
    if (stage) stage->Destroy();
}
