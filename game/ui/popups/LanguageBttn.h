#pragma once
#include "engine/scene/Component.h"
#include "game/core/localization/Language.h"
#include <functional>

class Image;
class MVButton;

// A language to choose, with its flag.
class LanguageBttn : public Component {
public:
    Language ThisLanguage = Language::EN;

    void SetToLanguage(Language language);
    void SetSelected(bool set);
    // Selected when it is the current language.
    void SetSelected();
    void SetSelectedColor(bool set);
    // In place of what it did before.
    void AddActionOnPress(std::function<void()> onPressAction);

private:
    Ref<MVButton> _languageBttn;
    Ref<Image> _flagUpper, _flagLower; // either may be missing
    Ref<Image> _selectedBackground;

    SCENE_FIELDS(_languageBttn, _flagUpper, _flagLower, _selectedBackground)
};
