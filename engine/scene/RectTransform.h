#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Math.h"
#include <memory>
#include <utility>
#include <vector>

class Object;
struct ScreenParts;

// Place and size of a screen object, in units of its canvas, relative to its parent's rectangle.
// An anchor pair that coincides fixes the object to one point; a spread one stretches it with the parent.
class RectTransform {
public:
    explicit RectTransform(Object& object) : object(object) {}
    RectTransform(const RectTransform& other, Object& object);

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    // Of the pivot, from the anchors' place.
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    // What the size adds to the anchors' spread: the size itself when they coincide.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 newPivot);
    void SetAnchoredPosition(Vec2 position);
    void SetAnchoredX(float x) { SetAnchoredPosition({x, anchoredPosition.y}); }
    void SetAnchoredY(float y) { SetAnchoredPosition({anchoredPosition.x, y}); }
    void SetSizeDelta(Vec2 delta);
    // All at once, for who places many.
    void Set(Vec2 min, Vec2 max, Vec2 position, Vec2 delta);

    Vec2 Size() const { return size; }
    // Whatever the anchors are.
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // In the object's own space: the pivot is (0, 0).
    Rect GetRect() const { return {-pivot * Size(), Size()}; }

    // Distances from the anchors' edges; right and top count inwards.
    float LeftInset() const;
    float RightInset() const;
    float BottomInset() const;
    float TopInset() const;
    void SetInsets(float left, float bottom, float right, float top);
    void SetLeftInset(float left) { SetInsets(left, BottomInset(), RightInset(), TopInset()); }
    void SetRightInset(float right) { SetInsets(LeftInset(), BottomInset(), right, TopInset()); }
    void SetTopInset(float top) { SetInsets(LeftInset(), BottomInset(), RightInset(), top); }
    void SetBottomInset(float bottom) { SetInsets(LeftInset(), bottom, RightInset(), TopInset()); }

    // Something in this rectangle looks different. The topmost one counts these changes for its canvas.
    void MarkForDrawing();
    uint32_t Changes() const { return changes; }
    // The object's parts, size or children are new: it is laid out before the frame is drawn.
    void MarkForLayout();
    bool IsMarkedForLayout() const { return isMarkedForLayout; }
    void ClearLayoutMark() { isMarkedForLayout = false; }
    static std::vector<Ref<Object>>& MarkedForLayout();

    // For Transform and Object: the place was set directly, or the parent's rectangle has changed.
    void LocalPositionWasSet();
    void Refresh();

    // What draws and lays out the object, as ScreenParts::Of has found it.
    mutable std::shared_ptr<ScreenParts> parts;

private:
    Vec2 AnchorPoint() const;

    Object& object;
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition{0, 0}, sizeDelta{100, 100}, size{100, 100};
    uint32_t changes = 1;
    bool isMarkedForLayout = false;
};
