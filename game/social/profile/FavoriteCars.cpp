#include "game/social/profile/FavoriteCars.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/profile/CarPopup.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/social/profile/FavoriteCarStage.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(FavoriteCars);

void FavoriteCars::OnEnabled() {
    _carRenderRawImage->SetTexture(_car3DObj->Open(_carRenderRawImage->object->GetRect().Size()).Shared());
    _dragToRotateObject->onPress.Replace([this] { _car3DObj->Bttn_JumpCurrentCar(); });
    ClearCars();
}

void FavoriteCars::OnDisabled() {
    carList.clear();
    if (_car3DObj) _car3DObj->Close();
}

void FavoriteCars::SetOwner(const std::string& displayName) {
    _noFavCars_TMP->SetText(FillText(Localized("has_no_fav_cars"), displayName));
    _noFavCars_TMP->object->SetActive(false);
}

void FavoriteCars::ClearCars() {
    carList.clear();
    _car3DObj->ClearCars();
    _carStatsAndNameObj->SetActive(false);
    _carLevelCircle->object->SetActive(false);
    _carPointsParent->SetActive(false);
}

void FavoriteCars::ShowFavoriteCars(const std::vector<Ptr<Car>>& carFavorites) {
    ClearCars();
    carList = carFavorites;
    _noFavCars_TMP->object->SetActive(carList.empty());
    _carPointsParent->SetActive(carList.size() > 1);
    if (!carList.empty()) SpawnACar(0, 0);
}

void FavoriteCars::ChangeCar(int dir) {
    if (_car3DObj->IsSpawning() || _carPopup->object->IsActive() || carList.size() < 2) return;
    int count = int(carList.size());
    SpawnACar(size_t((int(_currentCarIndex) + dir + count) % count), dir);
}

static void PopCarWidget(const Component& widget, float restingScale) {
    Tweens::Scale(*widget.object, 1.1f * restingScale, 0.05f).Unscaled();
    Tweens::Scale(*widget.object, restingScale, 0.1f).Delay(0.05f).With(Ease::QuadOut).Unscaled();
}

void FavoriteCars::SpawnACar(size_t carIndex, int dir) {
    _currentCarIndex = carIndex;
    const Ptr<Car>& car = carList.at(carIndex);
    _carStatsAndNameObj->SetActive(true);
    _carLevelCircle->object->SetActive(true);
    _carLevelCircle->SetToCar(car, true);
    _carStats->SetToCar(car, false);
    _favoriteCarNameAndTag->SetToCar(car);
    _favoriteCarNameAndTag->SetFitInParent();
    SetTags(*car->carData->unicar());
    PopCarWidget(*_carLevelCircle, 1);
    PopCarWidget(*_carStats, 0.5f);
    PopCarWidget(*_favoriteCarNameAndTag, 1);
    SetPoints();
    _car3DObj->SpawnCar(car, dir, WhileAlive(this, [this] { _dragToRotateObject->SetRotationSpeed(2); }));
}

void FavoriteCars::SetPoints() {
    for (size_t i = 0; i < _carPoints.size(); ++i) {
        Image& point = *_carPoints[i];
        point.object->SetActive(i < carList.size());
        point.SetColor(Color(1, 1, 1, i == _currentCarIndex ? 1 : 0.5f));
        point.GetTransform().SetLocalScale(i == _currentCarIndex ? 1.5f : 1);
    }
}

void FavoriteCars::SetTags(const UniCar& unicar) {
    for (size_t i = 0; i < _carTags.size(); ++i) {
        Image& sign = *_carTags[i];
        Object& button = *sign.object->Parent();
        button.SetActive(i <= unicar.Secondary_tags.size());
        if (!button.IsActive()) continue;
        const std::string& tag = i == 0 ? unicar.Primary_tag : unicar.Secondary_tags[i - 1];
        const CarTag& look = MVManagers::instance->mvCarhandler->GetCarTag(tag);
        sign.SetSprite(look.tagSpriteSmall);
        if (i == 0) sign.SetColor(look.tintColors ? look.tagColor : Color()); // the others have their colours
        button.Get<Button>()->OnClick.Replace([&sign, tag] { Bttn_TagTooltip(*sign.object, tag); });
    }
}

void FavoriteCars::Bttn_TagTooltip(Object& target, const std::string& tag) {
    std::string key = Culture::Invariant().ToLower(tag);
    std::string text =
        "<b>" + CarTag::GetLocalizedTag(key, false) + "</b>\n" + CarTag::GetLocalizedTagDescription(key);
    TooltipsHandler::ShowTooltip(text, target).SetAnchor(ToolTipAnchor::TOP).SetOffset(35).StartBriefly();
}

void FavoriteCars::Bttn_ShowCar() {
    if (carList.empty()) return;
    _carPopup->SetPopup(true);
    _carPopup->SetToCar(carList.at(_currentCarIndex));
}

bool FavoriteCars::ClosePopup() {
    if (!_carPopup->object->IsActive()) return false;
    _carPopup->Bttn_Back();
    return true;
}
