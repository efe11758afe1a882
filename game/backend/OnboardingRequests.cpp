#include "game/backend/OnboardingRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/CarRequests.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PlayerLoad.h"
#include "game/backend/PlayerRegistration.h"
#include "game/backend/RaceRequests.h"
#include "game/data/GenericReward.h"
#include "game/data/MVCarHandler.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"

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
                  .onError = [=](auto&) { onComplete({}); }});
}

void OnboardingRequests::SetOnboardingCar(int index, Callback<> onComplete) {
    auto onAnswer = [=, this](const BackendAnswer&) { backend.cars->GetCarListForSure(onComplete); };
    backend.Send({.request = BackendEvents::set_onboarding_car(index),
                  .operation = "SetOnboardingCar",
                  .onSuccess = onAnswer,
                  .onError = onAnswer});
}

void OnboardingRequests::SetOnboardingIdentifier(MVOnboarding::OnboardingState currentID,
                                                 Callback<> onToolboxAction) {
    std::string state(NameOf(currentID));
    backend.Send({.request = BackendEvents::set_onboarding_current_identifier(state),
                  .operation = "SetOnboardingIdentifier",
                  .onSuccess = [=](auto& answer) {
                      const Json& data = answer.ScriptData();
                      if (auto toolbox = Records::FromJson<Toolbox>(data["data"]))
                          MVMessage::instance->ShowToolbox(toolbox, onToolboxAction);
                      else
                          onToolboxAction();
                      MVGameSparksAnalysis::OnboardingState(state);
                      if (data["complete"].Bool() == true) MVGameSparksAnalysis::OnboardingComplete();
                  }});
    if (currentID == MVOnboarding::OnboardingState::CHOOSEACAR)
        backend.registration->SetGameSparksLanguage(LocalizationManager::currentLanguageLc());
}

void OnboardingRequests::SkipOnboarding(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::skip_onboarding(),
                  .operation = "SkipOnboarding",
                  .onSuccess = [=, this](auto&) {
                      MVCarHandler::updateCarlist = true;
                      backend.playerLoad->UpdatePlayerDetails(onComplete);
                  }});
}

void OnboardingRequests::ParticipateInOnboardingRace(const std::string& carID, bool addCooldown) {
    backend.Send(
        {.request = BackendEvents::participate_in_onboarding_race_2(carID, addCooldown),
         .operation = "ParticipateInOnboardingRace",
         .onSuccess = [=](auto& answer) { RaceRequests::UpdateCar(carID, answer.ScriptData()["data"]); }});
}

void OnboardingRequests::CollectOnboardingReward(int toolboxId,
                                                 Callback<const GenericReward&> OnCollectReward,
                                                 Callback<> onError) {
    backend.Send({.request = BackendEvents::collect_onboarding_race_reward(toolboxId),
                  .operation = "CollectOnboardingReward",
                  .onSuccess =
                      [=](auto& answer) {
                          GenericReward reward;
                          reward.toolbox = Records::FromJson<Toolbox>(answer.ScriptData()["toolbox"]);
                          OnCollectReward(reward);
                      },
                  .onError = [=](auto&) { onError(); }});
}
