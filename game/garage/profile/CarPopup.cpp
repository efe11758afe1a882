#include "game/garage/profile/CarPopup.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/widgets/CarInformation.h"
#include "game/garage/widgets/CarRank.h"
#include "game/ui/message/MessageTop.h"

REGISTER_COMPONENT(CarPopup, BasePopup);

static constexpr float scrollOffset = -100;

void CarPopup::SetToCar(const Ptr<Car>& car) {
    _carInformation->SetToCar(car);
    _messageTop->SetToCar(car);
    _carRank->SetToCar(car);
    _carLogo->SetSprite(
        MVManagers::instance->mvCarhandler->GetUnicarNameSprite(car->carData->unicar()->Uni_key));
    _carLogo->SetNativeSize();
    Layout::Rebuild(*_scrollContent); // the information lies in it
    SetAnchoredPos();
    _firstOpen = false;
}

void CarPopup::SetAnchoredPos() {
    if (_firstOpen) return;
    _scrollContent->GetRect().SetAnchoredPosition({0, scrollOffset});
    _scrollRect->StopMovement();
}

void CarPopup::SetPopup(bool set) {
    BasePopup::SetPopup(set);
    if (set) SetAnchoredPos();
}
