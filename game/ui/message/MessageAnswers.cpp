#include "game/ui/message/MessageAnswers.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/buttons/PressedByEnterKey.h"
#include <algorithm>

REGISTER_COMPONENT(MessageAnswers);

static constexpr float ButtonWidth = 300, ShopButtonWidth = 280, RowHeight = 114, Gap = 20;
static constexpr float LabelInset = 18, LabelInsetBesideCamera = 78;

// Who taps on at once, at about the same place, has not read what the first tap has brought. Who goes on may
// close it after a while, but chooses nothing by that.
std::function<void()> MessageAnswers::Answer(std::function<void()> action, bool isChoice) {
    return [=, before = Input::LastTap().position, shownAt = Clock::UnscaledTime()] {
        constexpr double ReadingTime = 0.4;
        constexpr float Wandering = 1.0f / 6;
        const Input::Tap& tap = Input::LastTap();
        double time = isChoice ? tap.firstTime : tap.time;
        bool isHasty = tap.count > 0 && time - shownAt < ReadingTime && tap.IsNear(before, Wandering);
        if (!isHasty) MVMessage::instance->HideMessage(action);
    };
}

void MessageAnswers::SetToMessage(const MVMessageInstance& message) {
    auto& buttons = message.buttons;
    if (buttons.size() > _messageButtons.size())
        Log::Failure("The message \"" + message.headline + "\" has more buttons than there is room for");
    size_t count = std::min(buttons.size(), _messageButtons.size());
    CanInteractWithButtons(true);
    auto advised =
        std::ranges::find(buttons, ButtonStyle::HIGHLIGHT, &MVMessageInstance::MessageButton::buttonStyle);
    if (advised == buttons.end())
        advised = std::ranges::find_if(buttons,
                                       [](auto& button) { return button.buttonStyle != ButtonStyle::SMALL; });
    for (size_t i = 0; i < _messageButtons.size(); ++i) {
        MVButton& slot = *_messageButtons[i];
        slot.object->SetActive(i < count);
        if (i >= count) continue;
        slot.SetButtonText(buttons[i].buttonText);
        SetButtonToStyle(slot, buttons[i].buttonStyle);
        slot.Get<PressedByEnterKey>()->SetEnabled(i == size_t(advised - buttons.begin()));
        slot.SetIgnoreTimeScale(true);
        slot.OnAnimateUpCompleted.Replace(Answer(buttons[i].buttonAction, bool(buttons[i].buttonAction)));
    }
    Place(count);
}

void MessageAnswers::CanInteractWithButtons(bool set) {
    for (auto& button : _messageButtons) button->SetInteractable(set);
}

void MessageAnswers::SetButtonToStyle(MVButton& button, ButtonStyle style) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    ShowCamera(style == ButtonStyle::SCAN ? &button : nullptr);
    button.object->transform.SetLocalScale(style == ButtonStyle::SMALL ? 0.8f : 1);
    button.object->GetRect().SetWidth(style == ButtonStyle::SHOP ? ShopButtonWidth : ButtonWidth);
    if (style == ButtonStyle::HIGHLIGHT) return button.SetHighlightColor();
    button.DisableHighlight();
    button.SetColor(style == ButtonStyle::SMALL      ? *colors.buttonColorGray
                    : style == ButtonStyle::FACEBOOK ? *colors.buttonColorFaceBook
                    : style == ButtonStyle::SCAN     ? *colors.buttonColorDarkBlue
                                                     : *colors.buttonColorOrange);
}

void MessageAnswers::OnEndEdit() {
    MVButton& first = *_messageButtons.at(0);
    if (Input::WasConfirmed() && first.object->IsActiveInScene() && first.GetButtonHold().IsInteractable())
        first.OnAnimateUpCompleted.Raise();
}

// There is one for all buttons.
void MessageAnswers::ShowCamera(MVButton* onButton) {
    _cameraImage->SetActive(onButton);
    for (auto& button : _messageButtons) {
        Object& label = *button->GetButtonLabel();
        label.GetRect().SetLeftInset(button == onButton ? LabelInsetBesideCamera : LabelInset);
        if (button == onButton) _cameraImage->SetParent(label.Parent(), false);
    }
}

void MessageAnswers::Place(size_t count) {
    auto widthOf = [&](size_t index) {
        const Object& button = *_messageButtons.at(index)->object;
        return button.GetRect().Size().x * button.transform.LocalScale().x;
    };
    const Vec2 places[] = {{count > 1 ? -(widthOf(1) + Gap) / 2 : 0, -0.5f * RowHeight},
                           {(widthOf(0) + Gap) / 2, -0.5f * RowHeight},
                           {0, -1.5f * RowHeight}};
    for (size_t i = 0; i < std::min(count, std::size(places)); ++i)
        _messageButtons[i]->object->GetRect().SetAnchoredPosition(places[i]);
    object->GetRect().SetHeight(count > 2 ? 2 * RowHeight : RowHeight);
}
