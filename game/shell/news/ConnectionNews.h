#pragma once
#include "engine/scene/Component.h"

// Tells the player when the backend cannot be reached, and when it will not let this build play on.
class ConnectionNews : public Component {
public:
    void OnStarted() override;

private:
    static void ShowIssue();
    static void LeadToSignUp();
    static void EndPlay();
    static void AskToUpdate();

    SCENE_FIELDS()
};
