/*
 * Dresses and moves a round message icon. An icon picks its background and sign from the tables
 * held by MVMessage, and for some icons a picture of the current car is requested and laid over it
 * once it arrives. The motion methods work from one value between 0 and 1 that sets place, scale
 * and shade together, so a caller can tween between the two states.
 */
#include "game/ui/message/MessageTop.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/ui/MVMessage.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(MessageTop);

void MessageTop::SetMessageTop(MessageIcons icon) {
    MVMessage& hub = *MVMessage::instance;
    OverwriteSprite(hub.messageIcons.at(size_t(icon)));
    const AssetPtr<Sprite>& sign = hub.messageIconsForeground.at(size_t(icon));
    _messageForeground->SetSprite(sign);
    _messageForeground->SetEnabled(bool(sign));
    _messageCarObj->SetActive(false);
    // Without this, a car picture requested for an earlier icon could still arrive and cover the
    // new one.
    awaitedCar.Drop();
    bool isAboutCar = icon == MessageIcons::RACE_WITH_CAR || icon == MessageIcons::SCRAP_CAR ||
                      icon == MessageIcons::LEVEL_UP;
    if (auto& car = MVManagers::instance->mvCarhandler->currentCar; isAboutCar && car) SetToCar(car);
}

void MessageTop::SetToCar(const Ptr<Car>& car) {
    CaptureCarImages::GetCarSprite(*car->carData,
                                   awaitedCar.Only(this, [this](const AssetPtr<Sprite>& picture) {
                                       // SetPicture reads the picture's size, so an empty answer
                                       // must stop here; the plain icon then stays.
                                       if (picture) SetPicture(picture);
                                   }));
}

void MessageTop::SetPicture(const AssetPtr<Sprite>& picture) {
    _messageCarImage->SetSprite(picture);
    // Width over height: a 200 by 100 picture gives 2.
    _messageCarImage->Get<AspectFitter>()->SetRatio(picture->Size().x / picture->Size().y);
    _messageCarObj->SetActive(true);
}

void MessageTop::OverwriteSprite(const AssetPtr<Sprite>& sprite) {
    _messageBackground->SetSprite(sprite);
    _messageBackground->SetEnabled(true);
}

void MessageTop::SetIconToValue(float value) {
    _messageMedal->transform.SetLocalScale(Lerp(1.0f, 0.8f, value));
    _messageMedal->GetRect().SetAnchoredPosition({0, LerpUnclamped(20.0f, 0.0f, value)});
}

void MessageTop::PopTopObj() {
    SetIconToValue(1);
    Tweens::Value(this, 1, 0, 0.15f, [this](float value) { SetIconToValue(value); })
        .With(Ease::QuadInOut)
        .Unscaled();
}

void MessageTop::SetTopObjToValue(float value) {
    if (!_messageTopObj) return;
    _messageTopObj->GetRect().SetAnchoredPosition({Lerp(0.0f, _anchoredXValue, value), 0});
    _messageTopObj->transform.SetLocalScale(Lerp(1.0f, 0.8f, value));
    // Half a sine wave: the icon sits at -50 for both 0 and 1 and rises to 0 at 0.5, so it hops
    // while tabs change.
    _messageIconRT->GetRect().SetAnchoredPosition({0, 50 * std::sin(value * Pi) - 50});
    SetIconToValue(value);
    _messageGradient->SetColor({0, 0, 0, 0.2f * value});
}
