#include "game/garage/list/CarSimilarButton.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/Scrapping.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/StatsRating.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(CarSimilarButton, BaseCarButton);

static constexpr float FoldedHeight = 112, UnfoldedHeight = 215, FoldTime = 0.1f;

void CarSimilarButton::SetToCar(const Ptr<Car>& car) {
    BaseCarButton::SetToCar(car);
    baseCarStats->SetToCarBaseStats(car);
    carNameAndTag->SetFitInParent();
    std::string tags;
    for (auto& tag : car->carData->unicar()->Secondary_tags)
        tags += (tags.empty() ? "" : "\n") + CarTag::GetLocalizedTag(Culture::Invariant().ToLower(tag), true);
    tagText->SetText(tags);
}

void CarSimilarButton::CompareToCar(const Ptr<Car>& thisCar, const Ptr<Car>& compareCar) {
    const CarData &own = *thisCar->carData, &other = *compareCar->carData;
    speedRating->SetArrows(
        CompareValues(float(own.MaxSpeed.value_or(-1)), float(other.MaxSpeed.value_or(-1))));
    handlingRating->SetArrows(CompareValues(own.Handling(), other.Handling()));
    accelerationRating->SetArrows(
        CompareValues(own.Acceleration.value_or(-1), other.Acceleration.value_or(-1)));
}

int CarSimilarButton::CompareValues(float thisValue, float compararValue) {
    if (thisValue < compararValue) return -CompareValues(compararValue, thisValue);
    if (thisValue > compararValue) return 1 - compararValue / thisValue > 0.2f ? 2 : 1;
    return 0;
}

void CarSimilarButton::ExtendButton() {
    isExtended = !isExtended;
    MVSoundManager::Play(isExtended ? &MVSoundManager::ss_FoldOut : &MVSoundManager::ss_FoldIn);
    extendedBar->SetActive(true);
    Tweens::Cancel(*extendedBar);
    Tweens::ScaleAxis(*extendedBar, 1, isExtended ? 1 : 0, FoldTime).With(Ease::QuadInOut).OnComplete([this] {
        extendedBar->SetActive(isExtended);
    });
    SetHeightTo(isExtended ? UnfoldedHeight : FoldedHeight, isExtended ? 1 : 0);
}

void CarSimilarButton::SetHeightTo(float newHeight, float canvasAlpha) {
    Tweens::Cancel(*this);
    Tweens::Cancel(*canvasGroup);
    canvasGroup->FadeTo(canvasAlpha, FoldTime);
    Tweens::Value(this, object->GetRect().Size().y, newHeight, FoldTime, [this](float height) {
        buttonLayoutElement->SetPreferredHeight(height);
    }).With(Ease::QuadIn);
}

void CarSimilarButton::Bttn_ScrapThisCar() {
    Scrapping::Ask(carID, WhileAlive(this, [this] { ScrapYes(); }));
}

void CarSimilarButton::ScrapYes() {
    Ptr<Car> car = Scrapping::Scrap(carID, carImage->object);
    if (!car) return;
    GSPlayer& player = *MVManagers::MyPlayer();
    player.OverwritePartsForCar(*car, player.GetPartsForCar(*car) + car->carData->upgrade_2->parts_on_scrap);
    scrapBttn->SetIsPressed(true);
    carButton->SetIsPressed(true);
    SetHeightTo(0, 1);
    Tweens::ScaleAxis(*object, 1, 0.5f, FoldTime).With(Ease::QuadIn).OnComplete([this] {
        object->Destroy();
    });
    onScrapped.Raise();
}
