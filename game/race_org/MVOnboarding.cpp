#include "game/race_org/MVOnboarding.h"

MVOnboarding::OnboardingState MVOnboarding::GetIndexFromIdentifier(const std::string& identifier) {
    for (const EnumName& entry : NamesOf(OnboardingState()))
        if (entry.name == identifier) return OnboardingState(entry.value);
    return OnboardingState::CHOOSEACAR;
}

void MVOnboarding::SetCurrentState(OnboardingState state) {
    currentOnboarding = state;
    shouldOnboardPlayer = state != OnboardingState::DONE;
}

void MVOnboarding::ResetOnboarding() {
    SetCurrentState(OnboardingState::STARTUP);
    ResetOnboardingTooltips();
}
