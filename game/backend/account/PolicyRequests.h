#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

// One policy as the backend names it.
struct PolicyClass {
    std::string url;
    int version = -1, accepted_version = 0;

    FIELDS(url, version, accepted_version)
};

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

    using OnOutdated = Callback<bool /* privacy policy */, bool /* terms */>;
    // Called when something must be accepted anew.
    void CheckPolicies(const OnOutdated& onOutdated) const;
};
