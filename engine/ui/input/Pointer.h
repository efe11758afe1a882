#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Math.h"

class Object;

// A finger on the screen, or the mouse while its button is held. Pixels.
struct PointerEvent {
    int id = 0; // 0: the first finger or the mouse
    Vec2 pressPosition{0, 0}, position{0, 0}, movement{0, 0};
    bool isDragging = false; // a control has taken the movement as a drag, or what ends is no tap

    // How far it has come along each axis.
    Vec2 Way() const { return glm::abs(position - pressPosition); }
};

// Components that hear of touches on their object or on what lies in it. For a touch: enter, down, up, exit,
// and click when it ended on the same object, near its start and without a drag. Up comes wherever the finger
// is by then.
class PressTarget {
public:
    virtual ~PressTarget() = default;
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
};

// Components that are dragged, or scroll when something in them is.
class DragTarget {
public:
    virtual ~DragTarget() = default;
    // A finger was put down where a drag would come here. True when that has stopped something: it is no tap
    // then, and ends as after a drag.
    virtual bool OnDragPossible(const PointerEvent&) { return false; }
    // False passes the drag on to the next one around this. When nobody wants it, all are asked again as the
    // finger goes on.
    virtual bool OnDragStart(const PointerEvent&) { return true; }
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnDragEnd(const PointerEvent&) {}
    // The mouse's wheel was turned over it. False passes that on as well.
    virtual bool OnWheel(Vec2 /*notches*/) { return false; }
};

// Finds what each finger touches and tells it.
class Pointer {
public:
    // So many pixels a finger moves by itself.
    static float Slip();
    // The topmost object at that pixel that takes touches; none where there is none.
    static Object* Find(Vec2 pixel);

    // A phase of the frame.
    static void RunAll();
    static void Clear();
};
