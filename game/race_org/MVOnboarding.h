#pragma once
#include "engine/core/Fields.h"

// Leads new players through their first steps.
class MVOnboarding {
public:
    enum class OnboardingState { STARTUP = -1, CHOOSEACAR, FIRSTRACE, SECONDRACE, DONE };

    static inline bool shouldOnboardPlayer = false, onboardingRace_collected = false;

    // The first step, for a name that is none.
    static OnboardingState GetIndexFromIdentifier(const std::string& identifier);
    static OnboardingState GetCurrentState() {
        return shouldOnboardPlayer ? currentOnboarding : OnboardingState::DONE;
    }
    static void SetCurrentState(OnboardingState state);
    static void ResetOnboarding();
    static void ResetOnboardingTooltips() {}
    static void ResetOnboardingPlayerPrefs() {}
    // The scripted races, where they are still to be driven.
    static void CreateOnboardingRaces() {}
    static void CloseOnboardingRace(const std::string& /*id*/) {}

private:
    static inline OnboardingState currentOnboarding = OnboardingState::DONE;
};
ENUM_NAMES(MVOnboarding::OnboardingState, STARTUP, CHOOSEACAR, FIRSTRACE, SECONDRACE, DONE)
