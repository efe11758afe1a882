#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include "game/data/races/MVOnboarding.h"
#include <optional>
#include <vector>

class Json;
struct Car;
struct GenericReward;
struct Toolbox;

// A new player's first steps.
class OnboardingRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;
    using Cars = std::vector<Ptr<Car>>;

    // The cars to choose from; none when there was an error.
    void GetOnboardingCars(Callback<const Cars&> onComplete);
    // onComplete runs once the backend has answered and the car list is there, also after a refusal.
    void SetOnboardingCar(int index, Callback<> onComplete, OnFailed onError);
    // A toolbox may come with a step.
    void SetOnboardingIdentifier(MVOnboarding::OnboardingState currentID,
                                 Callback<const Ptr<Toolbox>&> onComplete);
    void SkipOnboarding(Callback<> onComplete);

    void ParticipateInOnboardingRace(const std::string& carID, bool addCooldown);
    void CollectOnboardingReward(int toolboxId, Callback<const GenericReward&> OnCollectReward,
                                 OnFailed onError);

    // Comes with the player's record, which may have left the backend before the latest step arrived there.
    void OnGetOnboarding(const Json& data);
    void ForgetLatestStep() { latestStep.reset(); }

private:
    std::optional<MVOnboarding::OnboardingState> latestStep; // told to the backend, and not refused
};
