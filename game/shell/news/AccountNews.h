#pragma once
#include "engine/scene/Component.h"
#include "game/backend/account/SignInRequests.h"

// Shows what becomes of the player's account: new terms, a login that belongs to another one, its end.
class AccountNews : public Component {
public:
    void OnStarted() override;

private:
    Routine WaitCheckPolicies();
    static void AskToAccept(bool isPrivacyNew, bool areTermsNew);
    static void AskWhichToKeep(const SignInRequests::OtherAccount& other);
    void LeadToSignUp();
    Routine TellOfDeletion();

    RoutineHandle waitCheckPoliciesCoroutine;

    SCENE_FIELDS()
};
