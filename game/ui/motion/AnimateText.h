/*
 * Holds the text, its speed and the progress of the writing, which OnUpdate carries from frame to
 * frame.
 */
#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Text;

// Writes a text letter by letter.
class AnimateText : public Component {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    std::string text;
    float CharactersPerSecond = 20;

    Ref<Text> _textMesh;
    Color _textColor;
    float _currentTime = 0;
    // Letters before this one have their full colour.
    int _lastIndex = 0;

    SCENE_FIELDS(text, CharactersPerSecond)
};
