/*
 * Shows a type's name as a sprite, the sign of its primary tag and, for a car, the nickname.
 * SetToCar does both halves, which can also be set alone. The nickname's width depends on the
 * sizes of the images, and SetFitInParent on the name's sprite, so SetToUnicar comes first.
 */
#include "game/garage/widgets/CarNameAndTag.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/visuals/Grayscale.h"

REGISTER_COMPONENT(CarNameAndTag);

static constexpr Color NicknameColor{0.8f, 0.8f, 0.8f};

void CarNameAndTag::SetToCar(const Ptr<Car>& car) {
    SetToUnicar(*car->carData->unicar());
    SetCarNickname(*car);
}

void CarNameAndTag::SetToUnicar(const UniCar& unicar) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    const CarTag& tag = cars.GetCarTag(unicar.Primary_tag);
    _carTagImage->SetSprite(tag.tagSpriteSmall);
    _carTagImage->SetColor(tag.tintColors ? tag.tagColor : Color()); // the others are drawn in their colour
    _unicarImage->SetSprite(cars.GetUnicarNameSprite(unicar.Uni_key));
    _unicarImage->SetNativeSize();
}

// The key must be one that the manager knows, for the result is dereferenced at once.
void CarNameAndTag::SetToUnicar(const std::string& uni_key) {
    SetToUnicar(*MVManagers::instance->mvUnicarManager->GetUnicarByKey(uni_key));
}

void CarNameAndTag::SetCarNickname(const Car& car) {
    bool hasNicknames = MVManagers::Settings()->car_settings.enable_nickname;
    std::string nickname = hasNicknames ? car.carData->GetNickname() : "";
    // Tags are off before the text is set, so markup in a nickname shows as plain characters.
    _nickname->SetHasTags(false); // players write it
    _nickname->SetColor(NicknameColor);
    _nickname->SetText(nickname.empty() ? "" : "'" + nickname + "'");
    _nickname->object->SetActive(!nickname.empty());
    if (!_setWidthOfNickname) return;
    // Rows keep room for a level-up button.
    Car::UpgradeIssue issue = car.CanUpgradeUp();
    SetNicknameMaxLength(issue == Car::UpgradeIssue::PARTS || issue == Car::UpgradeIssue::MAXLEVEL ? 340
                                                                                                   : 300);
}

void CarNameAndTag::SetNicknameMaxLength(int max) {
    RectTransform& place = _nickname->object->GetRect();
    // With a limit of 300, a sign 60 wide and an offset of 10, the nickname gets 230.
    place.SetWidth(float(max) - _carTagImage->object->GetRect().Size().x - place.AnchoredPosition().x);
}

void CarNameAndTag::SetCarNicknameSize(float total) {
    if (!_unicarImage || !_nickname) return;
    // A total of 500 beside a name 300 wide leaves 500 - 120 = 380. SetCarNickname sets the width
    // again while _setWidthOfNickname is on, so this call belongs after it.
    _nickname->object->GetRect().SetSize({total - 0.4f * _unicarImage->object->GetRect().Size().x, 50});
}

void CarNameAndTag::SetFitInParent() {
    Vec2 size = _unicarImage->GetSprite()->Size();
    _aspectRatioFitter->SetRatio(size.x / size.y);
    _aspectRatioFitter->SetEnabled(true);
}

void CarNameAndTag::SetGrayscale(bool set) { _carTagImage->SetMaterial(GrayscaleMaterial(set)); }
