#include "game/backend/actions/OnboardingRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/Car.h"
#include <algorithm>

using State = MVOnboarding::OnboardingState;

void OnboardingRequests::GetOnboardingCars(Callback<const Cars&> onComplete) {
    backend.Send({.request = BackendEvents::get_onboarding_cars(),
                  .operation = "GetOnboardingCars",
                  .onSuccess =
                      [=](auto& answer) {
                          Cars cars;
                          for (const Json& item : answer.ScriptData()["data"].Items())
                              if (auto car = Car::GetCarFromGSData(item)) cars.push_back(car);
                          onComplete(cars);
                      },
                  .onError = [=](auto&) { onComplete({}); },
                  .kind = BackendCall::Patient});
}

void OnboardingRequests::SetOnboardingCar(int index, Callback<> onComplete, OnFailed onError) {
    // A refusal may tell that another one was chosen before.
    auto onAnswer = [=, this](const BackendAnswer& answer) {
        if (answer.IsUnheard())
            onError(answer);
        else
            backend.cars->GetCarListForSure(
                [=] { MVOnboarding::GetOnboardingCar() ? onComplete() : onError(answer); });
    };
    backend.Send({.request = BackendEvents::set_onboarding_car(index),
                  .operation = "SetOnboardingCar",
                  .onSuccess = onAnswer,
                  .onError = onAnswer,
                  .kind = BackendCall::Wish});
}

void OnboardingRequests::SetOnboardingIdentifier(State currentID, Callback<const Ptr<Toolbox>&> onComplete) {
    latestStep = currentID;
    auto tell = [](State step) {
        return BackendEvents::set_onboarding_current_identifier(std::string(NameOf(step)));
    };
    // A repeat must not take back a step that has overtaken it.
    auto onSend = [=, this](BackendRequest& request) {
        request.data = tell(latestStep.value_or(currentID)).data;
    };
    auto onSuccess = [=](const BackendAnswer& answer) {
        const Json& data = answer.ScriptData();
        onComplete(Records::FromJson<Toolbox>(data["data"]));
        MVGameSparksAnalysis::OnboardingState(std::string(NameOf(currentID)));
        if (data["complete"].Bool() == true) MVGameSparksAnalysis::OnboardingComplete();
    };
    auto onRefused = [=, this](const BackendAnswer&) {
        if (latestStep == currentID) ForgetLatestStep();
    };
    backend.Send({.request = tell(currentID),
                  .operation = "SetOnboardingIdentifier",
                  .onSend = onSend,
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .kind = BackendCall::Lasting});
    if (currentID == State::CHOOSEACAR)
        backend.registration->SetGameSparksLanguage(LocalizationManager::currentLanguageLc());
}

void OnboardingRequests::OnGetOnboarding(const Json& data) {
    std::string identifier = data["current_identifier"].Text().value_or("");
    if (identifier.empty()) ForgetLatestStep(); // it starts anew
    State known = identifier.empty() ? State::STARTUP : MVOnboarding::GetIndexFromIdentifier(identifier);
    State state = std::max(known, latestStep.value_or(known));
    MVOnboarding::SetCurrentState(state);
    if (state != State::DONE) MVOnboarding::ResetOnboardingTooltips();
    MVOnboarding::onboardingRace_collected = data.Has("race_reward");
}

void OnboardingRequests::SkipOnboarding(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::skip_onboarding(),
                  .operation = "SkipOnboarding",
                  .onSuccess = [=, this](auto&) { backend.playerLoad->UpdateWithCars(onComplete); }});
}

void OnboardingRequests::ParticipateInOnboardingRace(const std::string& carID, bool addCooldown) {
    backend.Send(
        {.request = BackendEvents::participate_in_onboarding_race_2(carID, addCooldown),
         .operation = "ParticipateInOnboardingRace",
         .onSuccess = [=](auto& answer) { RaceRequests::UpdateCar(carID, answer.ScriptData()["data"]); },
         .kind = BackendCall::Lasting});
}

void OnboardingRequests::CollectOnboardingReward(int toolboxId,
                                                 Callback<const GenericReward&> OnCollectReward,
                                                 OnFailed onError) {
    backend.Send({.request = BackendEvents::collect_onboarding_race_reward(toolboxId),
                  .operation = "CollectOnboardingReward",
                  .onSuccess =
                      [=, this](auto& answer) {
                          // Or the race would be listed anew, with a prize that is no longer there.
                          MVOnboarding::onboardingRace_collected = true;
                          backend.races->onboardingRaceList.clear();
                          GenericReward reward;
                          reward.toolbox = Records::FromJson<Toolbox>(answer.ScriptData()["toolbox"]);
                          OnCollectReward(reward);
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish});
}
