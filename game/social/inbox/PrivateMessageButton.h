#pragma once
#include "engine/scene/Component.h"

class MVButton;
class Text;
class ToolboxContent;
struct Message;

// A private message in the inbox. It may carry a reward, or ask a question.
class PrivateMessageButton : public Component {
public:
    void SetToPrivateMessage(const Message& message);
    void HideUnseenMarker();
    // Puts the player's name in the place of "[NAME]".
    static std::string ChangeString(std::string text);

    void Bttn_ClaimReward();
    // The entry shows the answer once the messages have been loaded anew.
    void Bttn_Yes() { Answer(1); }
    void Bttn_No() { Answer(0); }

private:
    void ShowRewardState(const Message& message);
    void ShowChoice(const Message& message);
    void Answer(int choice);

    Ref<Text> headline_text, date_text, message_text, yes_text, no_text, collected_text;
    Ref<Object> isUnseenObj, claimObj, collectedObj, choiceObj;
    Ref<ToolboxContent> _toolboxContent;
    Ref<MVButton> collectButton;
    std::string messageID;

    SCENE_FIELDS(headline_text, date_text, message_text, yes_text, no_text, collected_text, isUnseenObj,
                 claimObj, collectedObj, choiceObj, _toolboxContent, collectButton)
    SCENE_OPERATIONS(Bttn_ClaimReward, Bttn_Yes, Bttn_No)
};
