#pragma once
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/data/cars/PlayerCarCatalogue.h"

class AspectFitter;
class Button;
class Image;
class MVCarlist;
class Sprite;
class Text;
class TextureImage;
struct UniCar;

// A car type in the catalogue: in colour when it is owned, a silhouette when it is known, else only a number.
class CarCatalogueInstance : public Component {
public:
    void SetBackgroundColor(const Color& color);
    void SetToCar(const UniCar& unicar, int parts, CarCatalougeStatus status, bool unlocked,
                  MVCarlist& carList);
    void Bttn_NotOwnedTooltip();

private:
    void SetLogo(const AssetPtr<Sprite>& logo);
    void ShowPicture(const std::string& uni_key, bool isOwned);
    void SetHighlight(bool set);

    Ref<Image> _backgroundImage, _carLogo, _carTagImage, _carPartsImage;
    Ref<AspectFitter> _carLogoFitter;
    Ref<TextureImage> _carImage;
    Ref<Object> _lockedObj, _canBuildObj;
    Ref<Button> _bttn;
    Ref<Text> _carNumber, _carParts;

    Ref<Object> highlightObj;
    Latest picture;

    SCENE_FIELDS(_backgroundImage, _carLogo, _carTagImage, _carPartsImage, _carLogoFitter, _carImage,
                 _lockedObj, _canBuildObj, _bttn, _carNumber, _carParts)
};
