/*
 * Hides the text at start, then gives the letters their colour one after another as time passes,
 * fading in the current one. At 20 characters a second, 0.53 seconds give position 10.6: letters 0
 * to 9 are full and letter 10 has 60% of its alpha.
 */
#include "game/ui/motion/AnimateText.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(AnimateText);

void AnimateText::OnStarted() {
    _textMesh = Get<Text>();
    _textColor = _textMesh->GetColor();
    _textMesh->SetAlpha(0);
    _textMesh->SetText(text);
}

void AnimateText::OnUpdate() {
    auto& characters = _textMesh->Characters();
    float position = _currentTime * CharactersPerSecond;
    int index = int(position), count = int(characters.size());
    if (index >= count) {
        if (_lastIndex != count) _textMesh->SetColor(_textColor);
        _lastIndex = count;
        return;
    }
    if (characters[size_t(index)].isVisible) {
        // Catches up on letters passed over by a long frame or skipped as invisible.
        for (; _lastIndex < index; ++_lastIndex) _textMesh->SetCharacterColor(_lastIndex, _textColor);
        float share = position - float(index);
        _textMesh->SetCharacterColor(index, _textColor.WithAlpha(_textColor.a * share));
    }
    _currentTime += Clock::FrameTime();
}
