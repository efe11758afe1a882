#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

class AchievementStars;
class Image;
class MVButton;
class MessageAnswers;
class MessageTop;
class Text;
class TextureImage;
class ToolboxContent;
class Tween;

// Shows one message at a time. Which one, and when, is MVMessage's matter.
class MessagePanel : public Component {
public:
    void ShowAMessage(const Ptr<MVMessageInstance>& newMessage);
    void EndMessage();
    // What pops in and out.
    Object& Body() const { return *messageChildObj; }

    void SetHeaderSprite(const AssetPtr<Sprite>& sprite);
    void CanInteractWithButtons(bool set);
    // A tab was pressed: its text takes the place of the present one.
    void Bttn_SecondMessage(int buttonID);
    void FadeMessageBackgroundImage(float fadeTo);
    void SetBackgroundImageAlpha(float alpha);

    ToolboxContent& GetToolboxContent() const { return *_toolboxContent; }
    // For parts of the panel that say whether the message can be answered.
    void ShowAnswers(bool set);
    void ShowRays(bool set);

    void OnResized() override;

private:
    void ShowBackground();
    void ShowInputField();
    void ShowButtomButtons();
    void ShowHeader();
    void ShowTabs();
    void RestTabs();
    void SortTabs();
    void ShowPicture();
    void ShowHeadline(const std::string& headline);
    void ShowTexts(const std::string& headline, const std::string& text, const AssetPtr<Sprite>& image);
    void ShowBackButton();
    void ShowContent();
    void Place();
    // Raises the panel, and at last makes the text smaller, when it would not end on the screen.
    void FitToScreen();
    float WholeHeight() const;
    void PopIn();
    void PlayHeaderSound() const;

    Ptr<MVMessageInstance> message; // on screen
    int _currentHeaderMessage = 0;
    Ref<Tween> tabSwap;
    Latest headerPicture;
    std::vector<Ref<Object>> _buttomBottonList;

    Ref<Image> _bgImage, _messageContentImage, _shopRays, _tagBackground;
    Ref<Object> messageChildObj, _head, _messageBttnSpacer, _messageRawParent, _buttomBottonParent,
        _inputParent;
    Ref<Text> headlineText, messageText, messageTextSecond;
    Ref<TextureImage> _messageRawImage;
    Ref<MessageTop> messageTop;
    std::vector<Ref<MessageTop>> addedTops;
    Ref<MessageAnswers> answers;
    Ref<MVButton> messageBackButton;
    Ref<ToolboxContent> _toolboxContent;
    Ref<AchievementStars> achievementStars;

    SCENE_FIELDS(_bgImage, _messageContentImage, _shopRays, _tagBackground, messageChildObj, _head,
                 _messageBttnSpacer, _messageRawParent, _buttomBottonParent, _inputParent, headlineText,
                 messageText, messageTextSecond, _messageRawImage, messageTop, addedTops, answers,
                 messageBackButton, _toolboxContent, achievementStars)
    SCENE_OPERATIONS(Bttn_SecondMessage)
};
