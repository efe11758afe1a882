#include "engine/ui/widgets/InputField.h"
#include "engine/core/text/Utf8.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/HitTest.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/SystemInput.h"
#include "engine/ui/text/Text.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(InputField);

static Ref<InputField> focused;

InputField* InputField::Focused() { return focused.Get(); }

void InputField::SetText(const std::string& newText) {
    text = newText;
    SetCaret(caret);
}

void InputField::SetCaret(int position) {
    caret = std::clamp(position, 0, int(Utf8::Length(text)));
    caretMovedAt = Clock::UnscaledTime();
    isAllSelected = false;
    Show();
}

void InputField::SelectAll() {
    SetCaret(int(Utf8::Length(text)));
    isAllSelected = !text.empty();
    Show();
}

void InputField::Focus() {
    if (IsFocused() || !interactable) return;
    if (InputField* other = Focused()) other->EndEdit();
    focused = this;
    SystemInput::BeginTyping();
    SetCaret(int(Utf8::Length(text)));
}

void InputField::EndEdit() {
    if (!IsFocused()) return;
    focused = nullptr;
    SystemInput::EndTyping();
    Show();
    OnEndEdit.Raise();
}

void InputField::OnPointerClick(const PointerEvent& event) {
    Focus();
    if (!IsFocused() || !label) return;
    if (Input::LastTap().count > 1) return SelectAll();
    float at = HitTest::PlaceOn(*label->object, event.position).x;
    int position = 0;
    for (auto& character : label->Characters())
        if (character.start + character.advance / 2 < at) ++position;
    SetCaret(position);
}

void InputField::OnUpdate() {
    if (!IsFocused()) return;
    for (const Touch& touch : Input::Touches()) {
        Object* hit = touch.phase == Touch::Phase::Began ? Pointer::Find(touch.position) : object;
        if (!hit || !hit->IsInside(*object)) return EndEdit();
    }
    for (auto& [typed, key] : std::vector(Input::TypedNow())) {
        if (!IsFocused()) return; // a listener has ended it
        if (!typed.empty())
            Insert(typed);
        else
            Edit(key);
    }
}

void InputField::Insert(const std::string& typed) {
    std::u32string characters = Utf8::Decode(text), added = Utf8::Decode(typed);
    std::erase_if(added, [](char32_t character) { return character < ' '; });
    if (isAllSelected && !added.empty()) {
        characters.clear();
        caret = 0;
    }
    if (limit > 0) {
        size_t room = size_t(std::max(0, limit - int(characters.size())));
        // Blanks before a pasted text must not cost its last letters.
        if (added.size() > room) added.erase(0, added.find_first_not_of(U' '));
        added.resize(std::min(added.size(), room));
    }
    if (added.empty()) return;
    characters.insert(size_t(caret), added);
    text = Utf8::Encode(characters);
    SetCaret(caret + int(added.size()));
    OnChange.Raise();
}

void InputField::Edit(Key key) {
    std::u32string characters = Utf8::Decode(text);
    switch (key) {
    case Key::Left:
        return SetCaret(isAllSelected ? 0 : caret - 1);
    case Key::Right:
        return SetCaret(caret + 1);
    case Key::Home:
        return SetCaret(0);
    case Key::End:
        return SetCaret(int(characters.size()));
    case Key::SelectAll:
        return SelectAll();
    case Key::Return:
    case Key::KeypadEnter:
        return EndEdit();
    case Key::Escape:
        Input::UseBack();
        return EndEdit();
    case Key::Backspace:
    case Key::Delete: {
        int at = isAllSelected ? 0 : key == Key::Backspace ? caret - 1 : caret;
        if (at < 0 || at >= int(characters.size())) return;
        characters.erase(size_t(at), isAllSelected ? characters.size() : 1);
        text = Utf8::Encode(characters);
        SetCaret(at);
        OnChange.Raise();
        return;
    }
    default:
        return;
    }
}

void InputField::Show() {
    if (placeholder) placeholder->object->SetActive(text.empty());
    if (!label) return;
    label->SetHasTags(false);
    label->SetText(text);
    if (!caretMark) return;
    auto& characters = label->Characters();
    RectTransform& rect = label->object->GetRect();
    Rect area = rect.GetRect();
    float at = area.min.x;
    if (caret > 0 && caret <= int(characters.size()))
        at = characters[size_t(caret) - 1].start + characters[size_t(caret) - 1].advance;
    // The label moves to the left when the caret would leave its place.
    if (!labelRest) labelRest = rect.AnchoredPosition().x;
    rect.SetAnchoredPosition({*labelRest + std::min(0.0f, area.Max().x - at), rect.AnchoredPosition().y});
    RectTransform& mark = caretMark->object->GetRect();
    if (!caretWidth) caretWidth = mark.Size().x;
    float start = isAllSelected ? area.min.x : at;
    mark.SetWidth(std::max(*caretWidth, at - start));
    caretMark->SetAlpha(isAllSelected ? 0.35f : 1);
    caretMark->GetTransform().SetPosition(
        label->GetTransform().PointToWorld({(start + at) / 2, area.Center().y, 0}));
}

void InputField::OnLateUpdate() {
    if (!caretMark) return;
    bool isShown =
        IsFocused() && (isAllSelected || std::fmod(Clock::UnscaledTime() - caretMovedAt, 1.0) < 0.6);
    caretMark->SetEnabled(isShown);
}
