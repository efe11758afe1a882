#include "game/ui/pages/SwipableMenu.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/pages/SwipableTopElement.h"

REGISTER_COMPONENT(SwipableMenu);

static constexpr float ChangeMenuTime = 0.1f;

void SwipableMenu::OnEnabled() {
    PlacePages();
    swipeController->onSwipe.Add(this, [this](SwipeDirection direction) { OnSwipe(direction); });
    swipeController->onWhileSwipe.Add(this, [this](Vec2 offset) { OnWhileSwipe(offset); });
}

void SwipableMenu::OnDisabled() {
    if (!swipeController) return;
    swipeController->onSwipe.Remove(this);
    swipeController->onWhileSwipe.Remove(this);
}

void SwipableMenu::PlacePages() {
    float before = std::exchange(pageWidth, MVscreenresolutionHelper::LocalScreenWidth());
    if (before == pageWidth) return;
    if (before > 0 && moveScreenObj) { // the page that is shown stays so
        currentScreenX *= pageWidth / before;
        RectTransform& pages = moveScreenObj->GetRect();
        pages.SetAnchoredX(pages.AnchoredPosition().x * pageWidth / before);
    }
    for (size_t i = 0; i < _screenRects.size(); ++i) {
        RectTransform& page = _screenRects[i]->GetRect();
        page.SetLeftInset(0);
        page.SetRightInset(0);
        page.SetAnchoredX(page.AnchoredPosition().x - float(screenPositions.at(i)) * pageWidth);
    }
}

// A blend per frame: faster while nobody holds the page.
static void Follow(Object& object, float target, bool isHeld, bool keepsHeight) {
    float share = (isHeld ? 6 : 10) * Clock::FrameTime();
    Vec2 place = object.GetRect().AnchoredPosition();
    object.GetRect().SetAnchoredPosition({Lerp(place.x, target, share), keepsHeight ? place.y : 0});
}

void SwipableMenu::UpdateSwipe() {
    bool isSwiping = swipeController->IsSwiping();
    if (!screenTweening) {
        if (!isSwiping) swipePos = 0;
        Follow(*moveScreenObj, currentScreenX + swipePos, isSwiping, true);
    }
    if (!topTweening) {
        if (!isSwiping) topSwipePos = 0;
        Follow(*topBackgroundOverlay, -topSwipePos, isSwiping, false);
    }
}

void SwipableMenu::SetTabColors(int index, bool instant) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    for (size_t i = 0; i < topElements.size(); ++i)
        topElements[i]->SetTextColor(int(i) == index ? colors.UITextHighlight : colors.UITextNormal, instant);
}

static void Highlight(RectTransform& highlight, Vec2 size, Vec2 position, Vec2 pivot) {
    highlight.SetPivot(pivot);
    highlight.SetSize(size);
    highlight.SetAnchoredPosition(position);
}

void SwipableMenu::ChangeScreenInstant(int index) {
    currentTopElement = index;
    Tweens::Cancel(*topBackground);
    topTweening = false;
    RectTransform& tab = topElements.at(size_t(index))->object->GetRect();
    Highlight(topBackground->GetRect(), tab.Size(), tab.AnchoredPosition(), tab.Pivot());
    SetTabColors(index, true);
}

void SwipableMenu::ChangeScreen(int index) {
    currentTopElement = index;
    MoveTopBackground(index);
    SetTabColors(index, false);
}

void SwipableMenu::MoveTopBackground(int index) {
    topTweening = true;
    RectTransform& highlight = topBackground->GetRect();
    Vec2 size = highlight.Size(), position = highlight.AnchoredPosition(), pivot = highlight.Pivot();
    Tweens::Cancel(*topBackground);
    Tweens::Value(topBackground.Get(), 0, 1, ChangeMenuTime, [=, this, &highlight](float share) {
        RectTransform& tab = topElements.at(size_t(index))->object->GetRect();
        Highlight(highlight, Lerp(size, tab.Size(), share), Lerp(position, tab.AnchoredPosition(), share),
                  Lerp(pivot, tab.Pivot(), share));
    }).OnComplete([this] { topTweening = false; });
}
