#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fields.h"
#include "engine/core/time/DateTime.h"
#include "game/backend/Callback.h"

struct Car;
struct CarData;
struct MVRaceRequirements;
struct Toolbox;

// Leads new players through their first steps.
class MVOnboarding {
public:
    enum class OnboardingState { STARTUP = -1, CHOOSEACAR, FIRSTRACE, SECONDRACE, DONE };
    // Hints for the time after, each shown once.
    enum class PostOnboardingTooltips {
        RACETIMES,
        SELECTCAR,
        CAMERA,
        CAMERAFAIL,
        RACEUPGRADE,
        UPGRADE1,
        UPGRADE2,
        UPGRADE3,
        UPGRADE4
    };

    static inline bool shouldOnboardPlayer = false;
    static inline bool onboardingRace_collected = true; // the second scripted race's reward
    static inline Event<OnboardingState> OnAdvanceOnboardingState;
    // A step has brought one; the callback waits until it was opened.
    static inline Event<const Ptr<Toolbox>&, const Callback<>&> onToolbox;

    // CHOOSEACAR for a name that is none.
    static OnboardingState GetIndexFromIdentifier(const std::string& identifier);
    static OnboardingState GetCurrentState() {
        return shouldOnboardPlayer ? currentOnboarding : OnboardingState::DONE;
    }
    static void SetCurrentState(OnboardingState state);
    static void ResetOnboarding();
    static void ResetOnboardingTooltips();
    static void ResetOnboardingPlayerPrefs();
    // One step on, if the state is the given one. The action runs when the backend knows of it.
    static void AdvanceTheOnboarding(OnboardingState checkState, Callback<> onToolboxComplete = {});

    // Whether to show it now. It counts as shown from then on, also for players who are past such hints.
    static bool ShouldShowPostTooltip(PostOnboardingTooltips tip);
    static bool HasShownPostTooltip(PostOnboardingTooltips tip);
    static void OverwritePostTooltip(PostOnboardingTooltips tip); // it counts as shown

    // Puts the scripted races into the backend's list of them, where they are still to be driven or rewarded.
    static void CreateOnboardingRaces();
    // Gives them more time instead, until the second one is driven.
    static void CloseOnboardingRace(const std::string& id);
    static void ExtentTimeOnRaces();
    // For the scripted races; none when the player has no car.
    static Ptr<Car> GetOnboardingCar();
    // The player's best time in the second scripted race, in seconds; 0 for none.
    static float PlayerOnboardingTime();
    static void SetPlayerOnboardingTime(float time);
    // When that race ends. It outlives a sign-out, unlike the best time.
    static std::optional<DateTime> OnboardingCloseTime();
    static void SetOnboardingCloseTime();

    // An opponent's car, of the same type and colour for one seed on every machine.
    static Ptr<CarData> CreateFakeCar(int64_t seed, const MVRaceRequirements* requirements);
    // The same for one id on every machine.
    static std::string CreateFakeName(int64_t id);

private:
    static bool IsSecondRaceDriven();
    static void AddSecondRace();

    static inline OnboardingState currentOnboarding = OnboardingState::DONE;
};
ENUM_NAMES(MVOnboarding::OnboardingState, STARTUP, CHOOSEACAR, FIRSTRACE, SECONDRACE, DONE)
ENUM_NAMES(MVOnboarding::PostOnboardingTooltips, RACETIMES, SELECTCAR, CAMERA, CAMERAFAIL, RACEUPGRADE,
           UPGRADE1, UPGRADE2, UPGRADE3, UPGRADE4)
