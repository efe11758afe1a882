#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/race/DizivUzerController.h"
#include "game/shop/MVShop.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"
#include "services/backend/BackendSdk.h"

// --- What the player is asked about a car

static std::string TypeName(const Car& car) { return car.carData->unicar()->GetName(); }

void Car::AskRemoveCooldown(const Ptr<Car>& car, bool fromDizivUzer, CooldownAnswers answers) {
    MVManagers::instance->mvCarhandler->currentCar = car;
    std::string price = MVResources::GetGreensString(car->CooldownPrice());
    auto message = fromDizivUzer
                       ? MVMessage::ShowQuestion(FillText(Localized("race_again"), ""),
                                                 FillText(Localized("race_again_question"),
                                                          TypeName(*DizivUzerController::currentCar)))
                       : MVMessage::ShowQuestion(Localized("car_not_ready"),
                                                 FillText(Localized("pay_to_repair"), price, TypeName(*car)));
    message.AddButton(
        price, [=] { OnRemoveCooldownYesAwnser(car, fromDizivUzer, answers); }, ButtonStyle::NORMAL);
    bool isAdOffered = MVManagers::MyPlayer()->ads.CanViewAd(AdType::REMOVE_COOLDOWN) &&
                       IronSourceInit::CanShowVideo() && !car->IsCoondownHigherThanMax();
    if (isAdOffered)
        message.AddButton(IronSourceInit::AdIconString + Localized("free"), answers.ad,
                          ButtonStyle::HIGHLIGHT);
    else
        message.AddButton(Localized("wait"), answers.no, ButtonStyle::SMALL);
    message.AddFunctionToBackBttn(answers.no)
        .SetRessourcesToShow(RessourcesToShow::STANDARD)
        .SetMessageIcon(MessageIcons::RACE_WITH_CAR)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void Car::OnRemoveCooldownYesAwnser(const Ptr<Car>& car, bool fromDizivUzer, CooldownAnswers answers) {
    int price = car->CooldownPrice();
    if (MVManagers::MyPlayer()->greens < price)
        MVShop::ShowInsufficientFunds("cooldown", price, RessourcesToShow::GREENS,
                                      [=] { AskRemoveCooldown(car, fromDizivUzer, answers); });
    else if (answers.yes)
        answers.yes();
}

void Car::RemoveCooldown(const Ptr<Car>& car, bool byVideo, std::function<void(bool isRemoved)> onEnd) {
    auto end = [onEnd](bool isRemoved) {
        MVSceneloader::instance->SetGenericLoading(false);
        onEnd(isRemoved);
    };
    auto onError = [=](const BackendAnswer& answer) {
        if (answer.Errors().Has("NotOnCooldown")) return end(true); // it has ended during the video
        end(false);
        if (answer.Errors().Has("NotEnoughPower"))
            MVShop::ShowInsufficientFunds("cooldown", car->CooldownPrice(), RessourcesToShow::GREENS);
        else
            RequestProblem::Tell(answer, Localized("cooldown_error"));
    };
    auto onDone = [end] { end(true); };
    if (byVideo)
        return IronSourceInit::ShowRewardedVideoButtonClicked(AdType::REMOVE_COOLDOWN, car->carData->gsID(),
                                                              onDone, onError);
    MVSceneloader::instance->SetGenericLoading(true);
    MVManagers::Backend().cars->RemoveCooldownOnCar(car, onDone, onError);
    MVSoundManager::Play(&MVSoundManager::ss_PayGreens);
}

std::string Car::GetScrapString(bool multipleLines) const {
    if (!carData->upgrade_2) return "";
    return multipleLines ? MVResources::GetRessourcesStringScrapMultipleLines(*carData->upgrade_2)
                         : MVResources::GetRessourcesStringScrap(*carData->upgrade_2);
}

void Car::AskScrapCar(const Ptr<Car>& car, std::function<void()> onYes, std::function<void()> onNo) {
    TooltipsHandler::HideTooltips();
    MVManagers::instance->mvCarhandler->currentCar = car;
    if (MVCarHandler::GetCarListIncludingFreeCount() < 2)
        return MVMessage::ShowMessage(Localized("scrap_car"), Localized("cannot_scrap"))
            .AddOk()
            .SetMessageIcon(MessageIcons::SCRAP_CAR)
            .EnqeueMVMessageInstance();
    std::string gain = car->GetScrapString(false);
    MVMessage::ShowQuestion(Localized("scrap_car"),
                            FillText(Localized("scrap_car_for"), TypeName(*car), gain))
        .AddButton(Localized("yes"), std::move(onYes), ButtonStyle::NORMAL)
        .AddButton(Localized("no"), onNo, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(onNo)
        .SetRessourcesToShow(RessourcesToShow::STANDARD)
        .SetMessageIcon(MessageIcons::SCRAP_CAR)
        .EnqeueMVMessageInstance();
}

void Car::AskExtentGarage(std::function<void()> onNo) {
    auto settings = MVManagers::Settings();
    if (!settings->general_settings.enable_shop) return;
    std::string price = MVResources::GetGreensString(settings->monetization.workshop_slot);
    auto openShop = [] { MVShop::ShowShopInsufficientFunds("garage_full", {1, RessourcesToShow::CARS}); };
    MVMessage::ShowQuestion(Localized("garage_message"), FillText(Localized("garage_message_greens"), price))
        .AddButton(Localized("get_more"), openShop, ButtonStyle::NORMAL)
        .AddButton(Localized("wait"), onNo, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(onNo)
        .SetMessageIcon(MessageIcons::PARKING)
        .EnqeueMVMessageInstance();
}
