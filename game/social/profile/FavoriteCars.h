#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class CarNameAndTag;
class CarPopup;
class CarStats;
class DragToRotateObject;
class FavoriteCarStage;
class Image;
class LevelCircle;
class Text;
class TextureImage;
struct Car;
struct UniCar;

// The part of a profile that shows the player's favourite cars, one at a time.
class FavoriteCars : public Component {
public:
    // For the line that stands there when there are none.
    void SetOwner(const std::string& displayName);
    void ShowFavoriteCars(const std::vector<Ptr<Car>>& carFavorites);
    // To the next one with 1, back with -1; around at the ends.
    void ChangeCar(int dir);
    void ClearCars();
    // False when it was not open.
    bool ClosePopup();
    FavoriteCarStage& Stage() const { return *_car3DObj; }

    void Bttn_ShowCar();
    static void Bttn_TagTooltip(Object& target, const std::string& tag);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SpawnACar(size_t carIndex, int dir);
    void SetTags(const UniCar& unicar);
    void SetPoints();

    std::vector<Ptr<Car>> carList;
    size_t _currentCarIndex = 0;

    Ref<FavoriteCarStage> _car3DObj; // it stands outside the canvas
    Ref<TextureImage> _carRenderRawImage;
    Ref<DragToRotateObject> _dragToRotateObject;
    Ref<Object> _carStatsAndNameObj, _carPointsParent;
    Ref<CarStats> _carStats;
    Ref<CarNameAndTag> _favoriteCarNameAndTag;
    Ref<LevelCircle> _carLevelCircle;
    std::vector<Ref<Image>> _carTags; // each inside a button; the first is the primary tag's
    std::vector<Ref<Image>> _carPoints;
    Ref<CarPopup> _carPopup;
    Ref<Text> _noFavCars_TMP;

    SCENE_FIELDS(_car3DObj, _carRenderRawImage, _dragToRotateObject, _carStatsAndNameObj, _carPointsParent,
                 _carStats, _favoriteCarNameAndTag, _carLevelCircle, _carTags, _carPoints, _carPopup,
                 _noFavCars_TMP)
    SCENE_OPERATIONS(Bttn_ShowCar)
};
