/*
 * Slides two slanted stripes with text in from opposite sides and out again, and can let their
 * texts drift meanwhile. SetUp records where everything rests, and the line motions are reckoned
 * from those places. AnimateLinesIn puts the stripes outside and hands over to ReAnimateLinesIn,
 * which starts from wherever they are; when a stripe arrives, StartDrift is called. Apart from
 * MoveObjectOut, the tweens run unscaled.
 */
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/ui/MVscreenresolutionHelper.h"

REGISTER_COMPONENT(ScrewedLinesAnimated);

static constexpr float SecondLineDelay = 0.25f;

// On screens wider than a tablet all ways are longer, or they would end in sight.
static float Widening() { return std::max(MVscreenresolutionHelper::LocalScreenWidth() / 1300, 1.0f); }

static Vec2 SlantOf(const Object& stripe) { return Vec2(stripe.transform.LocalRotation() * Right); }

Vec2 ScrewedLinesAnimated::ScreenDirection() const { return SlantOf(*_upperLine); }

// The offset from a stripe's rest to its place outside, along its own slant. The side is 1 for the
// upper and -1 for the other, so they come from opposite ends. A screen 1950 wide makes the way
// 1.5 times as long.
Vec2 ScrewedLinesAnimated::Line::Way() const {
    return SlantOf(*object) * (side * ScreenDistance * Widening());
}

void ScrewedLinesAnimated::SetUp() {
    // The resting places may be read only once, before anything moves; a second reading could take
    // a place outside for the rest. So each method that needs them calls this first.
    if (std::exchange(_initialized, true)) return;
    _startPosition = object->GetRect().AnchoredPosition();
    upper = {_upperLine, _upperLine->GetRect().AnchoredPosition(), 1};
    buttom = {_buttomLine, _buttomLine->GetRect().AnchoredPosition(), -1};
    for (const Line& line : {upper, buttom}) line.object->GetRect().SetWidth(ScreenDistance * Widening());
}

void ScrewedLinesAnimated::OnResized() {
    // Before SetUp there is nothing to correct, as it will measure with the width of that time.
    if (!_initialized) return;
    // Growth compares the new width with the old, so it must be read before the loop below sets
    // the width. From 1000 to 1500 it is 1.5, and a stripe 1000 from its rest moves to 1500, while
    // one at rest stays.
    float width = ScreenDistance * Widening(), growth = width / _upperLine->GetRect().Size().x;
    for (Text* text : {_upperText.Get(), _buttomText.Get()}) {
        RectTransform& rect = text->object->GetRect();
        rect.SetAnchoredPosition(rect.AnchoredPosition() * growth);
    }
    for (const Line& line : {upper, buttom}) {
        RectTransform& rect = line.object->GetRect();
        rect.SetWidth(width);
        rect.SetAnchoredPosition(line.rest + (rect.AnchoredPosition() - line.rest) * growth); // still outside
    }
}

void ScrewedLinesAnimated::SetTexts(const std::string& upperText, const std::string& buttomText) {
    _upperText->SetText(upperText);
    _buttomText->SetText(buttomText);
}

void ScrewedLinesAnimated::SetEnabled(bool isUpperOn, bool isButtomOn) {
    _upperLine->SetActive(isUpperOn);
    _buttomLine->SetActive(isButtomOn);
}

void ScrewedLinesAnimated::SetTextPlaces(float upperPlace, float buttomPlace) {
    _upperText->object->GetRect().SetAnchoredPosition({upperPlace, 0});
    _buttomText->object->GetRect().SetAnchoredPosition({buttomPlace, 0});
}

void ScrewedLinesAnimated::ResetLines() {
    SetUp();
    for (const Line& line : {upper, buttom})
        line.object->GetRect().SetAnchoredPosition(line.rest + line.Way());
    SetTextPlaces(0, 0);
}

void ScrewedLinesAnimated::AnimateLinesIn() {
    SetUp();
    for (const Line& line : {upper, buttom})
        line.object->GetRect().SetAnchoredPosition(line.rest + line.Way());
    _startTime = -1;
    ReAnimateLinesIn();
}

void ScrewedLinesAnimated::ReAnimateLinesIn() {
    SetUp();
    if (_startTime < 0) _startTime = Clock::Time();
    if (_textDrift) SetTextPlaces(DriftDistance, -DriftDistance);
    MoveIn(upper, 0);
    MoveIn(buttom, SecondLineDelay);
}

void ScrewedLinesAnimated::MoveIn(const Line& line, float delay) {
    // A stripe switched off by SetEnabled gets no tween, so it does not start the drift either.
    if (!line.object->IsActive()) return;
    Tweens::Cancel(*line.object);
    Tweens::MoveAnchored(*line.object, line.rest, 0.5f)
        .Delay(delay)
        .With(Ease::Spring)
        .Unscaled()
        .OnComplete([this] { StartDrift(); });
}

void ScrewedLinesAnimated::AnimateLinesOut(bool followDirection) {
    SetUp();
    float delay = 0;
    for (const Line& line : {upper, buttom}) {
        Tweens::Cancel(*line.object);
        // Following the direction means passing through and leaving on the far side: a stripe that
        // came from +1000 goes to -1000. Otherwise it returns the way it came.
        Vec2 place = line.rest + line.Way() * (followDirection ? -1.0f : 1.0f);
        Tweens::MoveAnchored(*line.object, place, 0.3f).Delay(delay).With(Ease::QuadIn).Unscaled();
        delay = SecondLineDelay;
    }
}

void ScrewedLinesAnimated::MoveTexts(float from, float to, std::function<void()> onComplete) {
    Tweens::Value(this, from, to, 0.5f, [this](float place) { SetTextPlaces(place, -place); })
        .With(Ease::Spring)
        .Unscaled()
        .OnComplete(std::move(onComplete));
}

void ScrewedLinesAnimated::AnimateTextOut() {
    // Drift has to stop first, or OnUpdate would shift the texts while the tween places them.
    _shouldTextDrift = false;
    MoveTexts(0, 1000 * Widening(), {});
}

void ScrewedLinesAnimated::AnimateTextIn() {
    // Ends where ReAnimateLinesIn places the texts, so the drift begins from the same spot either
    // way.
    MoveTexts(-1000 * Widening(), _textDrift ? DriftDistance : 0, [this] { StartDrift(); });
}

void ScrewedLinesAnimated::MoveObjectOut(Vec2 direction, float time, std::function<void()> onComplete) {
    SetUp();
    Tweens::Value(this, 0, 1, time,
                  [this, direction](float share) {
                      // Reckoned from the recorded start, so direction is the whole way and a
                      // repeated call does not add to the last.
                      object->GetRect().SetAnchoredPosition(_startPosition + direction * share);
                  })
        .With(Ease::QuadIn)
        .OnComplete(std::move(onComplete));
}

void ScrewedLinesAnimated::OnUpdate() {
    if (!_shouldTextDrift || !_upperText || !_buttomText) return;
    // The texts move by equal steps in opposite directions: at speed 30, a frame of 0.02 seconds
    // shifts each by 0.6.
    float way = _textDriftSpeed * Clock::FrameTime();
    SetTextPlaces(_upperText->object->GetRect().AnchoredPosition().x - way,
                  _buttomText->object->GetRect().AnchoredPosition().x + way);
}
