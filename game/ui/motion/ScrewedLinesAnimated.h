#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"
#include <functional>

class Text;

// A banner of two slanted stripes with a text each, which sweep in from opposite sides along their own slant.
class ScrewedLinesAnimated : public Component {
public:
    static constexpr float ScreenDistance = 1875, DriftDistance = 50;

    void SetTexts(const std::string& upper, const std::string& buttom);
    void SetEnabled(bool upper, bool buttom);
    // Both off the screen, with their texts in the middle.
    void ResetLines();
    void AnimateLinesIn();
    // From where they are.
    void ReAnimateLinesIn();
    // On the way that they came, or on to the other side.
    void AnimateLinesOut(bool followDirection);
    void AnimateTextIn();
    void AnimateTextOut();
    // The whole banner.
    void MoveObjectOut(Vec2 direction, float time, std::function<void()> onComplete);

    // Along the upper stripe.
    Vec2 ScreenDirection() const;
    double StartTime() const { return _startTime; } // of the first way in; -1 before

    void OnEnabled() override { SetUp(); }
    void OnResized() override;
    void OnUpdate() override;

private:
    struct Line {
        Ref<Object> object;
        Vec2 rest;
        float side;
        // Along the line, as far as it must go to leave the screen.
        Vec2 Way() const;
    };
    void SetUp();
    void MoveIn(const Line& line, float delay);
    void MoveTexts(float from, float to, std::function<void()> onComplete);
    void SetTextPlaces(float upper, float buttom);
    void StartDrift() { _shouldTextDrift = _textDrift; }

    Ref<Object> _upperLine, _buttomLine;
    Ref<Text> _upperText, _buttomText;
    bool _textDrift = false; // the texts move on while they are shown
    float _textDriftSpeed = 1;

    Line upper, buttom;
    Vec2 _startPosition{0, 0};
    bool _shouldTextDrift = false, _initialized = false;
    double _startTime = -1;

    SCENE_FIELDS(_upperLine, _buttomLine, _upperText, _buttomText, _textDrift, _textDriftSpeed)
};
