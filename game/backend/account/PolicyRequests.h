#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include "game/shell/settings/PoliciesViewer.h"

// Which terms and privacy policies hold, and which of them the player has accepted.
class PolicyRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;
    // Terms, then privacy policy; each may be none.
    using OnPolicies = Callback<bool /* signedIn */, Ptr<PolicyClass>, Ptr<PolicyClass>>;

    void PoliciesGet_NotSignedIn(bool signedIn, OnPolicies onComplete);
    // The versions that the player has accepted, or the present ones.
    void PoliciesGet(bool accepted, bool signedIn, OnPolicies onComplete);
    void PoliciesAccept(int pp_version, int tos_version, Callback<> onComplete, Callback<> onError);

    // Asks for what must be accepted anew, at the next quiet moment.
    void CheckPoliciesSoon();
    void CheckPolicies();

private:
    Routine WaitCheckPolicies();
    static void ShowPolicies(bool PP, bool TOS);

    RoutineHandle waitCheckPoliciesCoroutine;
};
