#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/assets/Template.h"

class TextureImage;
struct Car;

// Films a car that drives on the spot, on a stage of its own.
class CarShowcase : public Component {
public:
    void SetToCar(const Ptr<Car>& car);

    void OnDisabled() override { RemoveStage(); }

private:
    void RemoveStage();

    AssetPtr<Template> stageTemplate; // a Layout3DElement with a place for one car
    Ref<TextureImage> picture;
    Ref<Object> stage;

    SCENE_FIELDS(stageTemplate, picture)
};
