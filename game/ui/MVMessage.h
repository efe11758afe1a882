#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"
#include <deque>

class InputField;
class MVInputfield;
class MessagePanel;
class NetworkIssue;
class PoliciesViewer;
class ShowFriendAll;
class TextViewer;
struct BasePlayer;
struct FriendPlayer;
class ToolboxContent;
class ToolboxVisualizer;
class TooltipsHandler;
class Tween;

// The layer over all scenes that tells the player something. Messages wait in a queue, and are shown one at a
// time where they do not disturb; forced ones come first, and at once. Other things that lie over all scenes
// are found here too.
class MVMessage : public Component {
public:
    static inline Ref<MVMessage> instance;
    // From the first visit to the lobby after a sign-in on.
    static inline bool canShowPlayerMessages = false;

    // Nothing is queued before the chain ends with EnqeueMVMessageInstance. Questions have buttons to choose
    // from.
    static MVMessageInstance ShowMessage(const std::string& headline, const std::string& message);
    static MVMessageInstance ShowQuestion(const std::string& headline, const std::string& message) {
        return ShowMessage(headline, message);
    }
    static MVMessageInstance ShowAchievement(const MetadataCollectionAchievement& achievement) {
        return MVMessageInstance().SetAchievement(achievement);
    }
    // Queues the opening of a toolbox; onPress runs when it was closed. Who holds a toolbox back makes its
    // credit when it is granted.
    void ShowToolbox(const Ptr<Toolbox>& toolbox, std::function<void()> onPress, bool force = false,
                     const Ptr<ToolboxCredit>& credit = {});
    // The toolbox on screen gets the same content once more.
    void ShowDoubleToolbox(const Ptr<Toolbox>& toolbox);
    // The video for it has brought nothing, for that reason.
    void OfferDoublingAgain(const std::string& reason);
    void Bttn_AdvanceToolbox();
    // For a video.
    void Bttn_DoubleToolbox();
    void EnqeueAMVMessageInstance(MVMessageInstance message);
    // Another player's profile, or the own one.
    void ShowAPlayer(const Ptr<FriendPlayer>& player);
    // Of whom little is known yet.
    void ShowAPlayer(const BasePlayer& player);
    void ShowMyAchievements();

    // A message or a toolbox that waits to be closed.
    static bool IsShowingMessage();
    static bool IsShowingToolbox();
    static bool IsShowingPlayer();
    // That, or another view that covers the scene.
    static bool IsShowingSomething();
    // Counters that the message on screen wants to be seen.
    static RessourcesToShow MessageRessourcesToShow();

    // Closes the message on screen, and runs the action before. Ignored while it pops in or out.
    void HideMessage(const std::function<void()>& onPress);
    // As if its back button had been pressed.
    void HideMessageBackBttn();
    // Without actions and motion.
    void InstantHideToolbox();
    // That on screen is still among them.
    const std::deque<Ptr<MVMessageInstance>>& MessageQueue() const { return messageQueue; }
    bool HasMessagesWithKey(const std::string& key) const;
    // The one on screen is closed by its back button.
    void RemoveMessagesWithKey(const std::string& key);
    // For the next player, who has nothing to do with them, nor with an open toolbox.
    void ForgetWaitingMessages();

    // While something pops in or out nothing can be closed.
    void SetTweening(bool set);
    void CanInteractWithButtons(bool set);
    void SetHeaderSprite(const AssetPtr<Sprite>& sprite);
    // Of the dimming behind a message, at once.
    void SetBackgroundImageAlpha(float alpha);
    ToolboxContent& GetToolboxContent() const;
    // A change action for a message's field: it lets only Latin letters, digits and a few signs through.
    static void OnInputFieldChange(InputField& field);

    // A new viewer over all scenes. Messages wait while the player reads the terms.
    PoliciesViewer* ShowTermsAndConditions();
    TextViewer* ShowCredits();

    // The sign that the connection is lost.
    void SetIssue(bool set);
    void SetIssueText(const std::string& text);
    // Tells for some seconds what is wrong: the issue, if no other text is given.
    void ShowIssueBar(const std::string& text = "");

    // Its size is that of the screen, in units.
    static Object* CanvasRT() { return instance ? instance->object : nullptr; }

    std::vector<AssetPtr<Sprite>> messageIcons, messageIconsForeground; // by MessageIcons
    AssetPtr<Template> exsistingSocialPlayerTemplate;                   // card of an account
    AssetPtr<Template> toolboxContentPrefab;
    Ref<MVInputfield> inputField;
    Ref<TooltipsHandler> tooltipsHandler;
    Ref<ToolboxVisualizer> toolboxVisualizer;
    Ref<ShowFriendAll> _showFriendAll;
    Ref<Object> _playerLevelUp; // the splash of a new driver level

    void OnCreated() override;
    void OnUpdate() override;

private:
    bool CanShowMessage() const;
    bool MayShow(const MVMessageInstance& message) const;
    void ShowNext();
    void Show(const Ptr<MVMessageInstance>& message);
    void Remove(const Ptr<MVMessageInstance>& message);
    void EndMessage();

    std::deque<Ptr<MVMessageInstance>> messageQueue;
    Ptr<MVMessageInstance> shown; // on screen, until it has popped out
    int messageIDCount = 0;
    bool tweening = false;
    bool waiting = false; // for a moment when one may be shown
    double nextLook = 0;
    Ref<Tween> autoClose;

    Ref<MessagePanel> panel;
    Ref<NetworkIssue> networkIssue;
    AssetPtr<Template> policiesTemplate, textViewerTemplate;
    Ref<Object> _policiesObj, _textViewerObj;

    SCENE_FIELDS(messageIcons, messageIconsForeground, exsistingSocialPlayerTemplate, toolboxContentPrefab,
                 inputField, tooltipsHandler, toolboxVisualizer, _showFriendAll, _playerLevelUp, panel,
                 networkIssue, policiesTemplate, textViewerTemplate)
    SCENE_OPERATIONS(Bttn_AdvanceToolbox, Bttn_DoubleToolbox)
};
