#include "game/garage/CarNameAndTag.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/Car.h"
#include "game/data/CarTag.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/MVCarHandler.h"
#include "game/data/UniCar.h"
#include "game/shell/MVManagers.h"

REGISTER_COMPONENT(CarNameAndTag);

void CarNameAndTag::SetToCar(const Ptr<Car>& car) {
    SetToUnicar(*car->carData->unicar());
    SetCarNickname(*car);
}

void CarNameAndTag::SetToUnicar(const UniCar& unicar) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    const CarTag& tag = cars.GetCarTag(unicar.Primary_tag);
    _carTagImage->SetSprite(tag.tagSpriteSmall);
    if (tag.tintColors) _carTagImage->SetColor(tag.tagColor);
    _unicarImage->SetSprite(cars.GetUnicarNameSprite(unicar.Uni_key));
    _unicarImage->SetNativeSize();
}

void CarNameAndTag::SetCarNickname(const Car& car) {
    bool hasNicknames = MVManagers::Settings()->car_settings.enable_nickname;
    std::string nickname = hasNicknames ? car.carData->GetNickname() : "";
    _nickname->SetHasTags(false); // players write it
    _nickname->SetText(nickname.empty() ? "" : "'" + nickname + "'");
    _nickname->object->SetActive(!nickname.empty());
}
