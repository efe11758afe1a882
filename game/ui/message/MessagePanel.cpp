#include "game/ui/message/MessagePanel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Template.h"
#include "engine/scene/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/MVGetImage.h"
#include "game/data/CarTag.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/progression/ToolboxContent.h"
#include "game/shell/MVManagers.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/buttons/ButtonColor.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/AchievementStars.h"
#include "game/ui/message/MessageTop.h"
#include "game/ui/widgets/MVInputfield.h"
#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(MessagePanel);

static constexpr float ButtonWidth = 300, ShopButtonWidth = 280, ButtonRow = 106;
static constexpr float TabPlaces[] = {0, 140, 250};
static constexpr int TopChildIndex = 4; // of the selected tab; the others lie behind the panel

void MessagePanel::ShowAMessage(const Ptr<MVMessageInstance>& newMessage) {
    message = newMessage;
    object->SetActive(true);
    ShowBackground();
    ShowInputField();
    ShowButtomButtons();
    ShowHeader();
    ShowPicture();
    MVSoundManager::Play(&MVSoundManager::ss_PanelFadeIn);
    ShowTabs();
    PlayHeaderSound();
    ShowBackButton();
    ShowButtons();
    ShowTexts(message->headline, message->message, message->contentImage);
    Place();
    ShowContent();
    FitToScreen();
    PopIn();
}

void MessagePanel::ShowBackground() {
    _bgImage->SetAlpha(0);
    FadeMessageBackgroundImage(0.5f);
    auto close = [] { MVMessage::instance->HideMessageBackBttn(); };
    _bgImage->Get<Button>()->OnClick.Replace(message->canPressBackground ? std::function<void()>(close)
                                                                         : nullptr);
}

void MessagePanel::FadeMessageBackgroundImage(float fadeTo) {
    Tweens::Cancel(*_bgImage);
    _bgImage->object->SetActive(true);
    _bgImage->FadeTo(fadeTo, 0.15f).Unscaled().OnComplete([this, fadeTo] {
        _bgImage->object->SetActive(fadeTo > 0);
    });
}

void MessagePanel::ShowInputField() {
    MVInputfield& field = *MVMessage::instance->inputField;
    field.SetOnInputChange({});
    bool isShown = !message->fieldBlankText.empty();
    _inputParent->SetActive(isShown);
    if (!isShown) return;
    InputField& input = field.GetInputField();
    input.Placeholder()->SetText(message->fieldBlankText);
    field.SetMaxTextLimit(message->fieldLimit);
    input.SetText(message->fieldFilledText);
    input.Focus();
    field.SetOnInputChange(message->onInputfieldChange);
}

void MessagePanel::ShowButtomButtons() {
    DestroyButtomButtons(); // of a message that this one interrupts
    for (auto& [made, onSpawn] : message->buttomButtons) {
        if (!made) continue;
        Object& copy = made->Instantiate(_buttomBottonParent.Get());
        _buttomBottonList.emplace_back(&copy);
        if (onSpawn) Log::Guarded("what lies under a message", [&] { onSpawn(copy); });
    }
}

void MessagePanel::DestroyButtomButtons() {
    for (auto& copy : _buttomBottonList)
        if (copy) copy->Destroy();
    _buttomBottonList.clear();
}

void MessagePanel::ShowHeader() {
    messageTop->object->SetActive(message->showMessageIcon);
    messageTop->SetMessageTop(message->messageIcon);
    auto& images = MVManagers::instance->mvGetImage;
    if (message->fbId.empty() || !images) return;
    images->GetFBImage(message->fbId, "", [panel = Ref(this), asked = message](auto& picture) {
        if (panel && panel->message == asked && picture) panel->SetHeaderSprite(MakeAsset<Sprite>(picture));
    });
}

void MessagePanel::SetHeaderSprite(const AssetPtr<Sprite>& sprite) {
    if (object->IsActive()) messageTop->OverwriteSprite(sprite);
}

void MessagePanel::ShowPicture() {
    Object& picture = *_messageRawImage->object;
    picture.SetActive(bool(message->imageRenderTexture));
    if (message->imageRenderTexture) {
        Vec2 edge(0.5f, message->renderTextureAnchor == RenderTextureAnchor::TOP ? 1 : 0);
        _messageRawParent->GetRect().SetAnchors(edge, edge);
        _messageRawParent->GetRect().SetAnchoredPosition({0, 0});
        _messageRawImage->SetTexture(message->imageRenderTexture);
        picture.GetRect().SetAnchoredPosition({0, message->imageRenderTextureYOffset});
        _messageRawImage->SetMaterial(message->imageRenderTextureMaterial);
        _messageRawImage->SetColor(message->imageRenderTextureMaterialColor);
    }
    _shopRays->SetColor(message->rayColor);
    _shopRays->object->SetActive(false);
    ShowRays(message->showRays);
    _tagBackground->object->SetActive(bool(message->tagBackground));
    if (message->tagBackground) {
        _tagBackground->SetSprite(message->tagBackground->tagSprite);
        _tagBackground->SetColor(message->tagBackground->tagColor);
    }
}

void MessagePanel::ShowRays(bool set) {
    Object& rays = *_shopRays->object;
    if (set && !rays.IsActive()) {
        rays.transform.SetLocalScale(0.2f);
        Tweens::Scale(rays, 1, 0.15f).With(Ease::QuadOut).Unscaled();
    }
    rays.SetActive(set);
}

void MessagePanel::ShowTabs() {
    _currentHeaderMessage = 0;
    size_t count = std::min(message->addedHeaders.size() + 1, addedTops.size());
    if (count <= message->addedHeaders.size())
        Log::Failure("The message \"" + message->headline + "\" has more pages than there are tabs");
    for (size_t i = 0; i < addedTops.size(); ++i) {
        MessageTop& tab = *addedTops[i];
        if (i < std::size(TabPlaces)) tab.SetAnchoredXValue(TabPlaces[i]);
        tab.SetTopObjToValue(i == 0 ? 0 : 1);
        if (i == 0) continue;
        tab.object->SetActive(i < count);
        if (i >= count) continue;
        tab.SetMessageTop(message->addedHeaders[i - 1].icon);
        tab.SetIconToValue(1);
    }
    SortTabs();
    messageTop->PopTopObj();
}

void MessagePanel::SortTabs() {
    for (size_t i = 0; i < addedTops.size(); ++i)
        if (int(i) != _currentHeaderMessage) addedTops[i]->object->MakeFirst();
    addedTops.at(size_t(_currentHeaderMessage))->object->SetSiblingIndex(TopChildIndex);
}

void MessagePanel::Bttn_SecondMessage(int buttonID) {
    if (!message || message->addedHeaders.empty() || buttonID == _currentHeaderMessage) return;
    if (buttonID > 0) {
        auto& page = message->addedHeaders.at(size_t(buttonID) - 1);
        ShowTexts(page.headling, page.message, page.messageImageContent);
    } else {
        ShowTexts(message->headline, message->message, message->contentImage);
    }
    FitToScreen();
    MessageTop& next = *addedTops.at(size_t(buttonID));
    MessageTop& last = *addedTops.at(size_t(std::exchange(_currentHeaderMessage, buttonID)));
    last.SetAnchoredXValue(next.GetAnchoredX()); // they swap their places
    Tweens::Value(&next, 0, 1, 0.25f, [&](float value) {
        next.SetTopObjToValue(1 - value);
        last.SetTopObjToValue(value);
    }).With(Ease::QuadOut);
    Tweens::Call(this, 0.1f, [this] { SortTabs(); });
}

void MessagePanel::PlayHeaderSound() const {
    MessageIcons icon = message->messageIcon;
    if (icon == MessageIcons::RACE_TIMEBEATEN || icon == MessageIcons::RACE_CLOSED)
        MVSoundManager::Play(&MVSoundManager::ss_NotificationGood);
    if (icon == MessageIcons::CHEATER) MVSoundManager::Play(&MVSoundManager::ss_NotificationBad);
}

void MessagePanel::ShowTexts(const std::string& headline, const std::string& text,
                             const AssetPtr<Sprite>& image) {
    Align align = message->textAlignment == TextAlignment::LEFT ? Align::TopLeft : Align::Top;
    for (auto& label : {messageText, messageTextSecond}) {
        label->SetAlign(align);
        label->SetJustifies(message->textAlignment == TextAlignment::LEFT);
    }
    headlineText->SetText(headline);
    headlineText->object->SetActive(!headline.empty());
    static const std::string marker = "{IMAGE}";
    size_t place = text.find(marker);
    bool hasSecond = place != std::string::npos;
    messageText->SetText(hasSecond ? text.substr(0, place) + "\n" : text);
    messageTextSecond->SetText(hasSecond ? text.substr(place + marker.size()) : "");
    messageText->object->SetActive(!messageText->GetText().empty());
    messageTextSecond->object->SetActive(hasSecond);
    _messageContentImage->object->SetActive(bool(image));
    if (image) _messageContentImage->SetSprite(image);
}

void MessagePanel::ShowBackButton() {
    messageBackButton->SetButtonIcon(MVSceneloader::instance->GetBackBttnIconSprite(message->backBttnIcon));
    messageBackButton->SetIgnoreTimeScale(true);
    messageBackButton->OnAnimateUpCompleted.Replace([] { MVMessage::instance->HideMessageBackBttn(); });
}

void MessagePanel::ShowButtons() {
    auto& buttons = message->buttons;
    if (buttons.size() > _messageButtons.size())
        Log::Failure("The message \"" + message->headline + "\" has more buttons than there is room for");
    size_t count = std::min(buttons.size(), _messageButtons.size());
    for (size_t i = 0; i < _messageButtons.size(); ++i) {
        MVButton& slot = *_messageButtons[i];
        slot.object->SetActive(i < count);
        slot.SetInteractable(true);
        if (i >= count) continue;
        PlaceButton(*slot.object, i, count);
        slot.SetButtonText(buttons[i].buttonText);
        SetButtonToStyle(slot, buttons[i].buttonStyle);
        slot.SetIgnoreTimeScale(true);
        slot.OnAnimateUpCompleted.Replace(
            [action = buttons[i].buttonAction] { MVMessage::instance->HideMessage(action); });
    }
    _messageBttnParent->GetRect().SetHeight(count > 2 ? 2 * ButtonRow : ButtonRow);
    ShowAnswers(count > 0);
}

// Two stand beside each other, a third one below.
void MessagePanel::PlaceButton(Object& button, size_t index, size_t count) {
    constexpr float Places[] = {-157, 157, 0};
    button.GetRect().SetAnchoredPosition(
        {count == 1 ? 0 : Places[index], (index == 2 ? -1.5f : -0.5f) * ButtonRow});
}

void MessagePanel::ShowAnswers(bool set) {
    _messageBttnParent->SetActive(set);
    _messageBttnSpacer->SetActive(set && !message->toolboxContent);
}

void MessagePanel::SetButtonToStyle(MVButton& button, ButtonStyle style) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    bool isScan = style == ButtonStyle::SCAN;
    _cameraImage->SetActive(isScan);
    if (isScan) _cameraImage->SetParent(button.object->Find("Top"), false);
    button.object->Find("Top/Label")->GetRect().SetLeftInset(isScan ? 74 : 18);
    button.object->transform.SetLocalScale(style == ButtonStyle::SMALL ? 0.8f : 1);
    button.object->GetRect().SetWidth(style == ButtonStyle::SHOP ? ShopButtonWidth : ButtonWidth);
    if (style == ButtonStyle::HIGHLIGHT) return button.SetHighlightColor();
    button.DisableHighlight();
    button.SetColor(style == ButtonStyle::SMALL      ? *colors.buttonColorGray
                    : style == ButtonStyle::FACEBOOK ? *colors.buttonColorFaceBook
                    : style == ButtonStyle::SCAN     ? *colors.buttonColorDarkBlue
                                                     : *colors.buttonColorOrange);
}

void MessagePanel::CanInteractWithButtons(bool set) {
    for (auto& button : _messageButtons) button->SetInteractable(set);
}

void MessagePanel::Place() {
    RectTransform& panel = messageChildObj->GetRect();
    bool isAtBottom = message->buttomCenterAnchor;
    Vec2 anchor(0.5f, isAtBottom ? 0 : 0.5f);
    panel.SetAnchors(anchor, anchor);
    panel.SetPivot({0.5f, isAtBottom ? 0 : 1});
    panel.SetAnchoredPosition({0, message->yOffset + (isAtBottom ? 0 : 220)});
}

void MessagePanel::ShowContent() {
    Ptr<ToolboxContentAmount>& content = message->toolboxContent;
    ToolboxContent& panel = *_toolboxContent;
    panel.object->SetActive(bool(content));
    _messageBgImage->SetEnabled(!content);
    if (content) {
        panel.SetButtonBackgroundObjHeight(130);
        panel.SetSubContentOverlay(false);
        panel.SetRewardBackgroundColors(
            message->toolboxContentColor.value_or(MVManagers::instance->colorHandler->toolboxContentColor));
        if (content->contentType == ToolboxContentType::BUNDLE)
            panel.SetToBundle(*content, message->toolboxContentBttn.Get());
        else if (content->contentType == ToolboxContentType::TOOLBOX)
            panel.SetToToolbox(*content, content->toolboxName);
        else
            panel.SetToLootContent(*content, content->toolboxName);
        panel.SetButtonBackgroundObj(!message->buttons.empty());
    }
    achievementStars->object->SetActive(bool(message->achievement));
    if (message->achievement) achievementStars->SetToAchievement(message->achievement, message->yOffset);
}

void MessagePanel::FitToScreen() {
    constexpr float Edge = 24, HeaderHeight = 110, SmallestText = 60;
    RectTransform& panel = messageChildObj->GetRect();
    RectTransform& text = messageText->object->GetRect();
    SizeFitter& fitter = *messageText->Get<SizeFitter>();
    fitter.SetFitsHeight(true);
    messageText->SetFits(false);
    Layout::Rebuild(*messageChildObj);
    if (message->buttomCenterAnchor) return;
    float half = MVscreenresolutionHelper::LocalScreenHeight() / 2;
    float top = panel.AnchoredPosition().y, highest = half - HeaderHeight - Edge;
    float wanted = panel.Size().y + Edge - half; // of the top, so that all of it is seen
    if (top < wanted) panel.SetAnchoredPosition({0, std::min(wanted, highest)});
    if (wanted <= highest) return;
    fitter.SetFitsHeight(false);
    text.SetHeight(std::max(text.Size().y - (wanted - highest), SmallestText));
    messageText->SetFits(true);
    Layout::Rebuild(*messageChildObj);
}

void MessagePanel::PopIn() {
    MVMessage::instance->SetTweening(true);
    Object& panel = *messageChildObj;
    Tweens::Cancel(panel);
    panel.transform.SetLocalScale({0.2f, 0.2f, 1});
    Tweens::Scale(panel, 1, 0.1f).With(Ease::Spring).Unscaled().OnComplete([] {
        MVMessage::instance->SetTweening(false);
    });
}

void MessagePanel::EndMessage() {
    message = nullptr;
    object->SetActive(false);
    _toolboxContent->HideToolboxContent();
    DestroyButtomButtons();
}
