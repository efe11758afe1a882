#pragma once
#include "engine/scene/Component.h"

class Text;

// Tells that the connection is lost: a sign that stays, and a bar that says more when it is asked for.
class NetworkIssue : public Component {
public:
    void SetIssue(bool set);
    void SetIssueText(const std::string& text);
    // With the issue, if no other text is given.
    void ShowIssueBar(const std::string& text);

private:
    void PulseIsseObj();
    void HideIssueBar(float delay);

    bool issueActive = false;
    std::string issueText;
    Ref<Object> issueObj, issueBar;
    Ref<Text> _issueText;

    SCENE_FIELDS(issueObj, issueBar, _issueText)
};
