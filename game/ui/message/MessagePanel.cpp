#include "game/ui/message/MessagePanel.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/MVGetImage.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/cars/CarTag.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/achievements/AchievementStars.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/MessageAnswers.h"
#include "game/ui/message/MessageTop.h"
#include "game/ui/widgets/MVInputfield.h"

REGISTER_COMPONENT(MessagePanel);

static constexpr float TabPlaces[] = {0, 140, 250};
static constexpr int TopChildIndex = 4; // of the selected tab, over the others
static const Vec2 LargestImage(560, 220);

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
    answers->SetToMessage(*message);
    ShowAnswers(!message->buttons.empty());
    ShowTexts(message->headline, message->message, message->contentImage);
    Place();
    ShowContent();
    FitToScreen();
    PopIn();
}

void MessagePanel::ShowBackground() {
    _bgImage->SetAlpha(0);
    FadeMessageBackgroundImage(0.5f);
    _bgImage->Get<Button>()->OnClick.Replace(
        message->canPressBackground ? MessageAnswers::Answer(message->backOnPress) : nullptr);
}

void MessagePanel::SetBackgroundImageAlpha(float alpha) { _bgImage->SetAlpha(alpha); }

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
    DestroyAll(_buttomBottonList); // of a message that this one interrupts
    for (auto& [made, onSpawn] : message->buttomButtons) {
        if (!made) continue;
        Object& copy = made->Instantiate(_buttomBottonParent.Get());
        _buttomBottonList.emplace_back(&copy);
        if (onSpawn) Log::Guarded("what lies under a message", [&] { onSpawn(copy); });
    }
}

void MessagePanel::ShowHeader() {
    messageTop->object->SetActive(message->showMessageIcon);
    bool isQuestion = message->messageIcon == MessageIcons::DEFAULT && message->buttons.size() > 1;
    messageTop->SetMessageTop(isQuestion ? MessageIcons::QUESTION : message->messageIcon);
    headerPicture.Drop();
    auto& images = MVManagers::instance->mvGetImage;
    if (message->fbId.empty() || !images) return;
    images->GetFBImage(message->fbId, "", headerPicture.Only(this, [this](auto& picture) {
        if (message && picture) SetHeaderSprite(MakeAsset<Sprite>(picture));
    }));
}

void MessagePanel::SetHeaderSprite(const AssetPtr<Sprite>& sprite) {
    if (object->IsActive()) messageTop->SetPicture(sprite);
}

void MessagePanel::ShowPicture() {
    Object& picture = *_messageRawImage->object;
    picture.SetActive(bool(message->imageRenderTexture));
    if (message->imageRenderTexture) {
        Vec2 edge(0.5f, message->renderTextureAnchor == RenderTextureAnchor::TOP ? 1 : 0);
        _messageRawParent->GetRect().SetAnchors(edge, edge);
        _messageRawParent->GetRect().SetAnchoredPosition({0, 0});
        _messageRawImage->SetTexture(message->imageRenderTexture);
        const Texture& texture = *message->imageRenderTexture;
        picture.GetRect().SetWidth(picture.GetRect().Size().y * float(texture.Width()) /
                                   float(texture.Height()));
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
        if (i == 0) continue;
        tab.object->SetActive(i < count);
        if (i < count) tab.SetMessageTop(message->addedHeaders[i - 1].icon);
    }
    RestTabs();
    SortTabs();
    messageTop->PopTopObj();
}

void MessagePanel::RestTabs() {
    Tweens::Cancel(tabSwap);
    for (size_t i = 0; i < addedTops.size(); ++i)
        addedTops[i]->SetTopObjToValue(int(i) != _currentHeaderMessage);
}

void MessagePanel::SortTabs() {
    for (size_t i = 0; i < addedTops.size(); ++i)
        if (int(i) != _currentHeaderMessage) addedTops[i]->object->MakeFirst();
    addedTops.at(size_t(_currentHeaderMessage))->object->SetSiblingIndex(TopChildIndex);
}

void MessagePanel::Bttn_SecondMessage(int buttonID) {
    if (!message || message->addedHeaders.empty() || buttonID == _currentHeaderMessage) return;
    RestTabs(); // the last swap may still run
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
    auto swap = [&next, &last](float value) {
        next.SetTopObjToValue(1 - value);
        last.SetTopObjToValue(value);
    };
    tabSwap = &Tweens::Value(this, 0, 1, 0.25f, swap).With(Ease::QuadOut);
    Tweens::Call(this, 0.1f, [this] { SortTabs(); });
}

void MessagePanel::PlayHeaderSound() const {
    MessageIcons icon = message->messageIcon;
    if (icon == MessageIcons::RACE_TIMEBEATEN || icon == MessageIcons::RACE_CLOSED)
        MVSoundManager::Play(&MVSoundManager::ss_NotificationGood);
    if (icon == MessageIcons::CHEATER) MVSoundManager::Play(&MVSoundManager::ss_NotificationBad);
}

// It stands on a band, which is as high as the header and the headline need.
void MessagePanel::ShowHeadline(const std::string& headline) {
    headlineText->SetText(headline);
    _head->SetActive(!message->toolboxContent);
    bool hasHeader = message->showMessageIcon || !message->addedHeaders.empty();
    _head->GetRect().SetHeight(headline.empty() ? 84 : hasHeader ? 156 : 120);
}

void MessagePanel::ShowTexts(const std::string& headline, const std::string& text,
                             const AssetPtr<Sprite>& image) {
    Align align = message->textAlignment == TextAlignment::LEFT ? Align::TopLeft : Align::Top;
    for (auto& label : {messageText, messageTextSecond}) {
        label->SetAlign(align);
        label->SetJustifies(message->textAlignment == TextAlignment::LEFT);
    }
    ShowHeadline(headline);
    static const std::string marker = "{IMAGE}";
    size_t place = text.find(marker);
    bool hasSecond = place != std::string::npos;
    messageText->SetText(hasSecond ? text.substr(0, place) + "\n" : text);
    messageTextSecond->SetText(hasSecond ? text.substr(place + marker.size()) : "");
    messageText->object->SetActive(!messageText->GetText().empty());
    messageTextSecond->object->SetActive(hasSecond);
    _messageContentImage->object->SetActive(bool(image));
    if (!image) return;
    _messageContentImage->SetSprite(image);
    RectTransform& picture = _messageContentImage->object->GetRect();
    Vec2 shape = image->Size();
    picture.SetSize(shape * std::min(LargestImage.x / shape.x, LargestImage.y / shape.y));
}

void MessagePanel::ShowBackButton() {
    messageBackButton->SetButtonIcon(MVSceneloader::instance->GetBackBttnIconSprite(message->backBttnIcon));
    if (message->backBttnIcon == MVSceneloader::BTTNBACK_ICON::DEFAULT)
        messageBackButton->SetDefaultColor(); // red, for the cross
    else
        messageBackButton->SetColor(*MVManagers::instance->colorHandler->buttonColorBlue);
    messageBackButton->SetIgnoreTimeScale(true);
    messageBackButton->OnAnimateUpCompleted.Replace(MessageAnswers::Answer(message->backOnPress));
}

void MessagePanel::ShowAnswers(bool set) {
    answers->object->SetActive(set);
    _messageBttnSpacer->SetActive(set && !message->toolboxContent);
}

void MessagePanel::CanInteractWithButtons(bool set) { answers->CanInteractWithButtons(set); }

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
    panel.SetButtonBackgroundObj(content && !message->buttons.empty());
    if (content) {
        panel.SetHeadHeight(message->showMessageIcon ? 156 : 120);
        panel.SetRewardBackgroundColors(
            message->toolboxContentColor.value_or(MVManagers::instance->colorHandler->toolboxContentColor));
        if (content->contentType == ToolboxContentType::BUNDLE)
            panel.SetToBundle(*content, message->toolboxContentBttn.Get());
        else if (content->contentType == ToolboxContentType::TOOLBOX)
            panel.SetToToolbox(*content, content->toolboxName);
        else
            panel.SetToLootContent(*content, content->toolboxName);
    }
    achievementStars->object->SetActive(bool(message->achievement));
    if (message->achievement) achievementStars->SetToAchievement(message->achievement, message->yOffset);
}

// Of the panel with what hangs under it.
float MessagePanel::WholeHeight() const {
    const RectTransform& below = _buttomBottonParent->GetRect();
    float height = messageChildObj->GetRect().Size().y;
    return _buttomBottonList.empty() ? height : height - below.AnchoredPosition().y + below.Size().y;
}

void MessagePanel::FitToScreen() {
    constexpr float Edge = 24, Counters = 104, HeaderHeight = 96, SmallestText = 60;
    RectTransform& panel = messageChildObj->GetRect();
    RectTransform& text = messageText->object->GetRect();
    SizeFitter& fitter = *messageText->Get<SizeFitter>();
    fitter.SetFitsHeight(true);
    messageText->SetFits(false);
    Layout::Rebuild(*messageChildObj);
    if (message->buttomCenterAnchor) return;
    float half = MVscreenresolutionHelper::LocalScreenHeight() / 2;
    float top = panel.AnchoredPosition().y, highest = half - Counters - HeaderHeight;
    float wanted = WholeHeight() + Edge - half; // of the top, so that all of it is seen
    if (top < wanted) panel.SetAnchoredPosition({0, std::min(wanted, highest)});
    if (wanted <= highest) return;
    fitter.SetFitsHeight(false);
    text.SetHeight(std::max(text.Size().y - (wanted - highest), std::min(text.Size().y, SmallestText)));
    messageText->SetFits(true);
    Layout::Rebuild(*messageChildObj);
}

void MessagePanel::OnResized() {
    if (!message) return;
    if (!message->achievement) Place(); // else its stars do
    FitToScreen();
}

void MessagePanel::PopIn() {
    MVMessage::instance->SetTweening(true);
    Object& panel = *messageChildObj;
    panel.transform.SetLocalScale({0.2f, 0.2f, 1});
    Tweens::Scale(panel, 1, 0.1f).With(Ease::Spring).Unscaled().OnComplete([] {
        MVMessage::instance->SetTweening(false);
    });
}

void MessagePanel::EndMessage() {
    message = nullptr;
    object->SetActive(false);
    if (_bgImage->object->IsActive()) FadeMessageBackgroundImage(0);
    _toolboxContent->HideToolboxContent();
    DestroyAll(_buttomBottonList);
}
