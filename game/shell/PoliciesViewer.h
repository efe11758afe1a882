#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

// One policy as the backend names it.
struct PolicyClass {
    std::string url;
    int version = -1, accepted_version = 0;

    FIELDS(url, version, accepted_version)
};

// Shows terms and privacy policy, and lets the player accept them.
class PoliciesViewer : public Component {
public:
    static inline bool IsShowingTerms = false;

    void PopIn() {}
    void ShowTerms(bool /*accepted*/, bool /*pp*/, bool /*tos*/, bool /*signedIn*/) {}
    void SetAccept(bool) {}
    void SetBack(bool) {}
};
