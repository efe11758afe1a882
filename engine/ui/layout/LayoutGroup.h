#pragma once
#include "engine/scene/Component.h"

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Align, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
// 0 to 1, from the left and from the top.
Vec2 ShareOf(Align align);

// Places the object's children, in their order: all that are active and do not ask to be left out. Switched
// off, it leaves them where they are.
class LayoutGroup : public Component {
public:
    // Left, bottom, right, top.
    void SetPadding(const Vec4& newPadding) { Change(padding, newPadding); }
    void SetAlign(Align newAlign) { Change(align, newAlign); }

    void OnFieldAnimated() override { MarkForLayout(); }

    // For Layout: sizes are settled first, from the innermost group outwards, then places.
    virtual float ContentSize(int axis) const = 0;
    virtual void PlaceChildren(int axis) = 0;

protected:
    template <class T> void Change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        MarkForLayout();
    }
    void MarkForLayout();

    bool Places(const Object& child) const;
    static float SizeOf(const Object& child, int axis);
    // From the left or the top of the group.
    static void Put(Object& child, int axis, float start, float size);
    float PaddingBefore(int axis) const { return axis == 0 ? padding.x : padding.w; }
    float PaddingOf(int axis) const { return axis == 0 ? padding.x + padding.z : padding.y + padding.w; }
    float RoomFor(int axis) const;

    Vec4 padding{0, 0, 0, 0};
    Align align = Align::TopLeft;

    SCENE_FIELDS(padding, align)
};
