#pragma once
#include "engine/scene/Component.h"

class Text;

// The layer over all scenes that tells the player something.
class MVMessage : public Component {
public:
    static inline Ref<MVMessage> instance;

    // A message that waits to be closed.
    static bool IsShowingMessage() { return false; }
    // That, or another view that covers the scene.
    static bool IsShowingSomething() { return IsShowingMessage(); }

    // The sign that the connection is lost.
    void SetIssue(bool set);
    void SetIssueText(const std::string& text);
    // Tells for some seconds what is wrong.
    void ShowIssueBar();

    void OnCreated() override;

private:
    void PulseIsseObj();
    void HideIssueBar(float delay);

    bool issueActive = false;
    Ref<Object> issueObj, issueBar;
    Ref<Text> _issueText;

    SCENE_FIELDS(issueObj, issueBar, _issueText)
};
