#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"
#include <deque>

class PoliciesViewer;
class Text;

// The layer over all scenes that tells the player something.
class MVMessage : public Component {
public:
    static inline Ref<MVMessage> instance;

    // A message that waits to be closed.
    static bool IsShowingMessage() { return false; }
    // That, or another view that covers the scene.
    static bool IsShowingSomething() { return IsShowingMessage(); }

    // Nothing is queued before the chain ends with EnqeueMVMessageInstance. Questions have buttons to choose
    // from.
    static MVMessageInstance ShowMessage(const std::string& headline, const std::string& message);
    static MVMessageInstance ShowQuestion(const std::string& headline, const std::string& message) {
        return ShowMessage(headline, message);
    }
    // Queues the opening of a toolbox; onPress runs when it was closed.
    void ShowToolbox(const Ptr<Toolbox>& toolbox, std::function<void()> onPress, bool force = false);
    // The toolbox on screen gets the same content once more.
    void ShowDoubleToolbox(const Ptr<Toolbox>&) {}
    void EnqeueAMVMessageInstance(MVMessageInstance message);
    bool HasMessagesWithKey(const std::string& key) const;
    void RemoveMessagesWithKey(const std::string& key);
    // As if its back button had been pressed.
    void HideMessageBackBttn();
    // A new viewer over all scenes; none until there is one.
    PoliciesViewer* ShowTermsAndConditions() { return nullptr; }
    const std::deque<MVMessageInstance>& MessageQueue() const { return messageQueue; }

    AssetPtr<Template> exsistingSocialPlayerTemplate; // card of an account

    // The sign that the connection is lost.
    void SetIssue(bool set);
    void SetIssueText(const std::string& text);
    // Tells for some seconds what is wrong.
    void ShowIssueBar();

    void OnCreated() override;

private:
    void PulseIsseObj();
    void HideIssueBar(float delay);

    std::deque<MVMessageInstance> messageQueue;
    int messageIDCount = 0;
    bool issueActive = false;
    Ref<Object> issueObj, issueBar;
    Ref<Text> _issueText;

    SCENE_FIELDS(exsistingSocialPlayerTemplate, issueObj, issueBar, _issueText)
};
