#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/input/Pointer.h"
#include <optional>

class Graphic;
class Text;
enum class Key;

// A line of text that the player edits. The label shows it, and moves so that the caret stays in view.
class InputField : public Component, public PressTarget {
public:
    SceneEvent OnChange, OnEndEdit;

    const std::string& GetText() const { return text; }
    // By code: nobody is told.
    void SetText(const std::string& newText);
    // In characters, 0 to the text's length.
    int Caret() const { return caret; }
    void SetCaret(int position);
    // In characters; 0: any number.
    void SetLimit(int newLimit) { limit = newLimit; }
    Text* Placeholder() const { return placeholder.Get(); }

    void Focus();
    void EndEdit();
    bool IsFocused() const { return Focused() == this; }
    // None while nothing is edited.
    static InputField* Focused();

    void OnEnabled() override { Show(); }
    void OnDisabled() override { EndEdit(); }
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    // What is typed next takes the place of all there is.
    void SelectAll();
    void Insert(const std::string& typed);
    void Edit(Key key);
    void Show();

    std::string text;
    int limit = 0;
    bool interactable = true;
    Ref<Text> label, placeholder;
    // A thin image beside the label, shown while the text is edited, and over all that is selected.
    Ref<Graphic> caretMark;

    int caret = 0;
    bool isAllSelected = false;
    std::optional<float> labelRest; // where the label lies while all of it fits
    std::optional<float> caretWidth;
    double caretMovedAt = 0;

    SCENE_FIELDS(OnChange, OnEndEdit, text, limit, interactable, label, placeholder, caretMark)
};
