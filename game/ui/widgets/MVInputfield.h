#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include <functional>

class Image;
class InputField;
class Text;

// A line to type in, which can say what is wrong with it.
class MVInputfield : public Component {
public:
    InputField& GetInputField() const { return *_inputField; }
    // The background's and the placeholder's.
    void SetColor(const Color& color);
    void SetMaxTextLimit(int characters);
    // Hears of each change that the player makes.
    void SetOnInputChange(std::function<void(InputField&)> action) { onInputChange = std::move(action); }
    void OnInputFieldChange();

    // Shakes, turns red for a moment, and tells why; onHide is called when that has been read.
    void OnError(const std::string& text, std::function<void()> onHide = {});
    void HideError();

    void OnCreated() override;
    void OnUpdate() override;

private:
    void SetShownColors(const Color& background, const Color& text);

    Ref<InputField> _inputField;
    Ref<Text> _placeholderText, _inputText;
    Ref<Image> _backgroundImage;

    std::function<void(InputField&)> onInputChange;
    Color defaultTextColor, defaultBackgroundColor;
    double shakeEnd = 0; // 0: it stands still

    SCENE_FIELDS(_inputField, _placeholderText, _inputText, _backgroundImage)
    SCENE_OPERATIONS(OnInputFieldChange)
};
