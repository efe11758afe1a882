#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/canvas/TopMargin.h"

class Text;

// Tells that the connection is lost: a sign that stays, and a bar that says more when it is asked for. All
// screens make room for the strip that holds them, so they cover nothing.
class NetworkIssue : public Component {
public:
    void SetIssue(bool set);
    void SetIssueText(const std::string& text);
    // With the issue, if no other text is given.
    void ShowIssueBar(const std::string& text);

private:
    void Write(const std::string& text);
    void MakeRoom();
    void PulseIsseObj();
    void HideIssueBar(float delay);

    bool issueActive = false;
    TopMargin room;
    std::string issueText;
    Ref<Object> strip, issueObj, issueBar;
    Ref<Text> _issueText;

    SCENE_FIELDS(strip, issueObj, issueBar, _issueText)
};
