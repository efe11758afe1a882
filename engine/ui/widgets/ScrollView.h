#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/input/Pointer.h"

// Moves its content under the finger, lets it run on, and pulls it back when it has left the view, whoever
// has moved it. Put a RectMask beside it; with `fade`, that one fades out at each edge that has more behind
// it.
class ScrollView : public Component, public DragTarget {
public:
    // Carries the normalised position.
    SceneEvent OnScroll;
    SceneEvent OnBeginScroll;
    // Of any view: a finger or the wheel begins to move it.
    static inline Event<const ScrollView&> onMovedByPlayer;

    // 0 at the left and the bottom, 1 at the right and the top.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }

    // Of the content, in units a second: below 0 in y leads to the top.
    const Vec2& Velocity() const { return velocity; }
    void SetVelocity(const Vec2& newVelocity) { velocity = newVelocity; }
    // Glides until that part of the content is seen.
    void GlideTo(const Object& part);
    // The same for a part that has just grown, in the view around it, if there is one.
    static void GlideToGrown(const Object& part);
    void StopMovement() { velocity = wheelWay = {0, 0}; }
    // For whoever moves the content while the view is switched off.
    void FadeEdges();

    Object* Content() const { return content.Get(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

    bool OnDragPossible(const PointerEvent& event) override;
    bool OnDragStart(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    bool OnWheel(Vec2 notches) override;

private:
    // In the view's space.
    Rect AreaOf(const Object& part) const;
    // Never smaller than the view.
    Rect ContentArea() const;
    // What brings the content back into the view.
    Vec2 WayBack() const;
    void MoveContent(Vec2 to);
    void Glide(int axis, Vec2& position, float wayBack, float seconds);
    void FollowWheel(float seconds);

    Ref<Object> content;
    bool horizontal = false, vertical = true;
    float fade = 0; // over so many units

    Vec2 velocity{0, 0}, wheelWay{0, 0}; // wheelWay: still to go
    bool isDragged = false;
    Vec2 dragFrom{0, 0}, contentFrom{0, 0}, lastPosition{0, 0};

    SCENE_FIELDS(OnScroll, OnBeginScroll, content, horizontal, vertical, fade)
};
