#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Image;
class LevelCircle;
class Material;
class Texture;
class TextureImage;
struct Car;

// A car's picture on a coloured ground.
class CarImage : public Component {
public:
    // The picture may come in a later frame.
    void SetToCar(const Ptr<Car>& car);
    void SetRawImage(const AssetPtr<Texture>& image);

    void SetBackgroundColor(const Color& color);
    void SetCarColor(const Color& color);
    void SetCarMaterial(const AssetPtr<Material>& material);
    void SetGrayscale(bool set);

private:
    Ref<Image> _carBackgroundImage;
    Ref<TextureImage> _carImage;
    Ref<LevelCircle> _carLevel; // optional
    Latest shown;

    SCENE_FIELDS(_carBackgroundImage, _carImage, _carLevel)
};
