#include "game/ui/TooltipsHandler.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include <algorithm>

REGISTER_COMPONENT(TooltipsHandler);

static constexpr float MostTextWidth = 450, ArrowEdge = 30, BoxEdgeOffset = 10;

static TooltipsHandler* Handler() {
    return MVMessage::instance ? MVMessage::instance->tooltipsHandler.Get() : nullptr;
}

TooltipsHandler::Tooltip& TooltipsHandler::Tooltip::SetRoomBelow(const Object& other, Object& row) {
    row.MakeLast(); // else the other one would move up
    row.SetSiblingIndex(other.SiblingIndex() + 1);
    return SetRoom(row);
}

void TooltipsHandler::Tooltip::Start() const {
    TooltipsHandler* handler = Handler();
    if (!handler || !target) return;
    handler->HideTooltip();
    handler->ShowTooltip(*this);
}

void TooltipsHandler::HideTooltips() {
    if (auto* handler = Handler()) handler->HideTooltip();
}

bool TooltipsHandler::IsShowingTooltip() { return Handler() && Handler()->IsShowingTip(); }

void TooltipsHandler::OnCreated() {
    imageSize = _toopTipImage->object->GetRect().Size();
    ScrollView::onMovedByPlayer.Add(this, [this](const ScrollView& view) {
        if (_currentTooltip && _currentTooltip->target && _currentTooltip->target->IsInside(*view.object))
            HideTooltip();
    });
}

void TooltipsHandler::ResetRotation() {
    Tweens::Cancel(*_tooltipRT);
    _tooltipRT->transform.SetLocalRotation(NoRotation);
}

void TooltipsHandler::ShowTooltip(const Tooltip& tooltip) {
    Tweens::Cancel(autoHide);
    _currentTooltip = tooltip;
    coverAtStart = Cover::Latest();
    SetContent();
    ChooseSide();
    Tweens::Cancel(*_tooltipObj);
    _tooltipObj->transform.SetLocalScale(0);
    SetClampPosition(1);
    if (!_currentTooltip) return; // the target lies off the screen

    if (tooltip.room) OpenRoom(*tooltip.room);
    Tweens::Scale(*_tooltipObj, 1, 0.15f).Delay(tooltip.delay).With(Ease::Spring).Unscaled();
    float timeScale = Clock::TimeScale();
    MVSoundManager::Play(&MVSoundManager::ss_Pop, timeScale > 0 ? tooltip.delay / timeScale : 0);
    if (tooltip.autoDisableTime.value_or(-1) >= 0)
        autoHide = &Tweens::Call(this, *tooltip.autoDisableTime + tooltip.delay, [this] {
                        HideTooltip();
                    }).Unscaled();
}

void TooltipsHandler::OpenRoom(Object& row) const {
    Tweens::Cancel(row);
    row.GetRect().SetHeight(_tooltipObj->GetRect().Size().y);
    row.SetActive(true);
    ScrollView::GlideToGrown(row);
}

// As fast as the box goes, or what comes up would lie under it.
static void CloseRoom(Object& row, float time) {
    Tweens::Size(row, {row.GetRect().Size().x, 0}, time).With(Ease::QuadIn).Unscaled().OnComplete([&row] {
        row.SetActive(false);
    });
}

static bool IsAboveOrBelow(ToolTipAnchor side) {
    return side == ToolTipAnchor::TOP || side == ToolTipAnchor::BUTTOM;
}

void TooltipsHandler::ChooseSide() {
    using enum ToolTipAnchor;
    static constexpr ToolTipAnchor opposites[] = {NOSET, BUTTOM, TOP, LEFT, RIGHT};
    ToolTipAnchor wanted = _currentTooltip->tooltipAnchor;
    if (!FitsOn(wanted) && !FitsOn(opposites[size_t(wanted)])) SetSide(wanted);
}

bool TooltipsHandler::FitsOn(ToolTipAnchor newSide) {
    SetSide(newSide);
    Vec2 place = PlaceOfTarget() + WayToBox();
    int axis = IsAboveOrBelow(side) ? 1 : 0;
    return ClampPosition(place)[axis] == place[axis];
}

void TooltipsHandler::SetSide(ToolTipAnchor newSide) {
    side = newSide;
    auto set = [&](Vec2 edge, float rotation) {
        _tooltipObj->GetRect().SetPivot(edge);
        _tooltipArrow->GetRect().SetAnchors(edge, edge);
        _tooltipArrow->GetRect().SetAnchoredPosition({0, 0});
        _tooltipArrow->transform.SetLocalEuler({0, 0, rotation});
    };
    if (side == ToolTipAnchor::TOP) set({0.5f, 0}, 0);
    if (side == ToolTipAnchor::BUTTOM) set({0.5f, 1}, 180);
    if (side == ToolTipAnchor::RIGHT) set({0, 0.5f}, -90);
    if (side == ToolTipAnchor::LEFT) set({1, 0.5f}, 90);
}

// From the layer's lower left corner, where the box is anchored.
Vec2 TooltipsHandler::ToLayer(const Vec3& pixel) const {
    return Vec2(_tooltipRT->transform.PointToLocal(pixel)) - _tooltipRT->GetRect().GetRect().min;
}

Vec2 TooltipsHandler::PlaceOfTarget() const { return ToLayer(_currentTooltip->target->transform.Position()); }

// What is seen of it: the box of a text leaves room for fingers.
static Rect ShapeOf(const Object& thing) {
    Rect shape = thing.rect->GetRect();
    auto* label = thing.Get<Text>();
    float spare = label ? shape.size.y - label->PreferredSize(1) : 0;
    return spare > 0 ? Rect{shape.min + Vec2(0, spare / 2), shape.size - Vec2(0, spare)} : shape;
}

// From the target's place to the box, so that even the arrow leaves the target whole.
float TooltipsHandler::DistanceOn(ToolTipAnchor wantedSide) const {
    constexpr float ArrowLength = 20;
    const Object& target = *_currentTooltip->target;
    if (!target.rect) return _currentTooltip->offset;
    int axis = IsAboveOrBelow(wantedSide) ? 1 : 0;
    bool isForward = wantedSide == ToolTipAnchor::TOP || wantedSide == ToolTipAnchor::RIGHT;
    Rect shape = ShapeOf(target);
    Vec3 end = target.transform.PointToWorld(Vec3(isForward ? shape.Max() : shape.min, 0));
    float reach = std::abs((ToLayer(end) - PlaceOfTarget())[axis]);
    return std::max(_currentTooltip->offset, reach + ArrowLength);
}

Vec2 TooltipsHandler::WayToBox() const {
    float away = DistanceOn(side), across = _currentTooltip->secondAxisOffset;
    if (side == ToolTipAnchor::TOP) return {across, away};
    if (side == ToolTipAnchor::BUTTOM) return {across, -away};
    if (side == ToolTipAnchor::RIGHT) return {away, across};
    if (side == ToolTipAnchor::LEFT) return {-away, across};
    return {0, 0};
}

// With lines of about the same length, rather than a last one of a single word.
static float EvenWidth(const Text& text, float width) {
    constexpr float Step = 10, Least = 150;
    float height = text.TextHeight(width);
    while (width - Step >= Least && text.TextHeight(width - Step) <= height) width -= Step;
    return width;
}

void TooltipsHandler::SetContent() {
    const Tooltip& tooltip = *_currentTooltip;
    Object& label = *_tooltipTMP->object;
    label.SetActive(!tooltip.tooltipString.empty());
    _toopTipImage->object->SetActive(bool(tooltip.tooltipSprite));
    if (tooltip.tooltipSprite) _toopTipImage->SetSprite(tooltip.tooltipSprite);
    _toopTipImage->object->GetRect().SetSize(imageSize * tooltip.tooltipSpriteScale);
    _fullScreenBttnObj->SetActive(tooltip.fullScreenClick);
    _tooltipObj->SetActive(true);

    SizeFitter& fitter = *label.Get<SizeFitter>();
    fitter.SetFitsWidth(true);
    _tooltipTMP->SetText(tooltip.tooltipString);
    Layout::Rebuild(*_tooltipObj);
    float width = _tooltipObj->GetRect().Size().x, textWidth = label.GetRect().Size().x;
    float room = RoomBesideTarget();
    if (width <= std::min(MostTextWidth, room)) return;
    fitter.SetFitsWidth(false);
    label.GetRect().SetWidth(
        EvenWidth(*_tooltipTMP, std::min({textWidth, MostTextWidth, room - (width - textWidth)})));
    Layout::Rebuild(*_tooltipObj);
}

float TooltipsHandler::RoomBesideTarget() const {
    constexpr float Least = 260;
    const Tooltip& tooltip = *_currentTooltip;
    if (IsAboveOrBelow(tooltip.tooltipAnchor)) return MVscreenresolutionHelper::LocalScreenWidth();
    float x = PlaceOfTarget().x;
    if (tooltip.tooltipAnchor == ToolTipAnchor::RIGHT) x = MVscreenresolutionHelper::LocalScreenWidth() - x;
    return std::max(x - DistanceOn(tooltip.tooltipAnchor) - BoxEdgeOffset, Least);
}

void TooltipsHandler::SetClampPosition(float share) {
    Vec2 target = PlaceOfTarget();
    // In a window of a new size, the layer is as old as the target's place until both are laid out anew.
    bool isOnScreen = Rect{{0, 0}, _tooltipRT->GetRect().Size()}.Contains(target);
    if (_currentTooltip->hideIfTagetIsOffscreen && !isOnScreen) return HideTooltip();
    RectTransform& box = _tooltipObj->GetRect();
    box.SetAnchoredPosition(ClampPosition(Lerp(box.AnchoredPosition(), target + WayToBox(), share)));
    SetArrowPosition(target, share);
}

Vec2 TooltipsHandler::ClampPosition(Vec2 position) const {
    const RectTransform& box = _tooltipObj->GetRect();
    Vec2 screen(MVscreenresolutionHelper::LocalScreenWidth(), MVscreenresolutionHelper::LocalScreenHeight());
    bool isSideways = std::abs(_tooltipRT->transform.Up().x) > 0.7f; // turned about the screen's middle
    for (int axis = 0; axis < 2; ++axis) {
        float edge = BoxEdgeOffset + (isSideways ? (screen[axis] - screen[1 - axis]) / 2 : 0);
        float size = box.Size()[axis], pivot = box.Pivot()[axis];
        float least = edge + size * pivot;
        float most = screen[axis] - edge - size * (1 - pivot);
        position[axis] = position[axis] > most ? most : std::max(position[axis], least);
    }
    return position;
}

// It points at the target, as far as the box reaches.
void TooltipsHandler::SetArrowPosition(Vec2 target, float share) {
    const RectTransform& box = _tooltipObj->GetRect();
    int axis = IsAboveOrBelow(side) ? 0 : 1;
    float middle = box.AnchoredPosition()[axis] + box.Size()[axis] * (0.5f - box.Pivot()[axis]);
    RectTransform& arrow = _tooltipArrow->GetRect();
    Vec2 place = arrow.AnchoredPosition();
    float wanted = target[axis] + _currentTooltip->secondAxisOffset - middle;
    float most = std::max(box.Size()[axis] / 2 - ArrowEdge, 0.0f);
    place[axis] = std::clamp(Lerp(place[axis], wanted, 2 * share), -most, most);
    arrow.SetAnchoredPosition(place);
}

void TooltipsHandler::OnLateUpdate() {
    if (!_currentTooltip) return;
    Object* target = _currentTooltip->target.Get();
    bool isSeen = _tooltipObj->transform.LocalScale().x > 0; // till then the target may be on its way in
    if (!target || (isSeen && !target->IsActiveInScene())) return HideTooltip();
    if (Cover::Latest() > coverAtStart && Cover::LiesOver(*target)) return HideTooltip();
    if (!_currentTooltip->followTargetPosition) return;
    if (!isSeen) ChooseSide();
    SetClampPosition(isSeen ? 5 * Clock::UnscaledFrameTime() : 1);
}

void TooltipsHandler::OnResized() {
    if (!_currentTooltip || !_currentTooltip->target) return;
    ChooseSide();
    SetClampPosition(1);
}

void TooltipsHandler::HideTooltip() {
    if (!_currentTooltip) return;
    bool isTargetSeen = _currentTooltip->target && _currentTooltip->target->IsActiveInScene();
    float time = isTargetSeen ? 0.1f : 0; // else it would lie over what has taken the target's place
    if (_currentTooltip->room) CloseRoom(*_currentTooltip->room, time);
    auto onHide = std::move(_currentTooltip->onTooltipHide);
    _currentTooltip.reset();
    _fullScreenBttnObj->SetActive(false);
    Tweens::Cancel(*_tooltipObj);
    Tweens::Scale(*_tooltipObj, 0, time).With(Ease::QuadIn).Unscaled().OnComplete([this] {
        _tooltipObj->SetActive(false);
        if (OnHideTooltip) OnHideTooltip();
    });
    if (onHide) onHide();
}
