#include "engine/ui/layout/Layout.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/ScreenParts.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/widgets/Graphic.h"

void Layout::FitSizes(Object& object, int axis) {
    for (Object* child : object.Children())
        if (child->rect && child->IsActive()) FitSizes(*child, axis);
    auto& parts = ScreenParts::Of(object);
    auto* fitter = IfOn(parts.sizeFitter);
    if (!fitter || !fitter->Fits(axis)) return;
    Vec2 size = object.rect->Size();
    if (auto* group = IfOn(parts.layout))
        size[axis] = group->ContentSize(axis);
    else if (auto* graphic = parts.graphic.Get())
        size[axis] = graphic->PreferredSize(axis);
    object.rect->SetSize(size);
}

bool Layout::Place(Object& object, int axis) {
    auto& parts = ScreenParts::Of(object);
    float width = object.rect->Size().x;
    if (auto* aspect = IfOn(parts.aspectFitter)) aspect->Fit(axis);
    bool isLate = axis == 1 && object.rect->Size().x != width;
    if (auto* group = IfOn(parts.layout)) group->PlaceChildren(axis);
    for (Object* child : object.Children())
        if (child->rect && child->IsActive()) isLate |= Place(*child, axis);
    if (axis == 1) object.rect->ClearLayoutMark();
    return isLate;
}

void Layout::Rebuild(Object& object) {
    if (!object.rect) return;
    for (int round = 0; round < 2; ++round) {
        FitSizes(object, 0);
        Place(object, 0);
        FitSizes(object, 1);
        if (!Place(object, 1)) break;
        // A width that follows a height has changed: its neighbours move once more.
    }
}

static bool IsPlacedByParent(const Object& object) {
    Object* parent = object.Parent();
    if (!parent || !parent->rect) return false;
    auto& parts = ScreenParts::Of(*parent);
    return IfOn(parts.layout) || IfOn(parts.sizeFitter);
}

void Layout::RebuildAll() {
    Canvas::FitAll();
    auto& marked = RectTransform::MarkedForLayout();
    for (size_t i = 0, asked = marked.size(); i < marked.size(); ++i) {
        Object* object = marked[i].Get();
        if (!object || !object->rect->IsMarkedForLayout()) continue;
        object->rect->ClearLayoutMark();
        // Hidden, and only stretched along by this work: asking its parent again might never end.
        if (i >= asked && !object->IsActiveInScene()) continue;
        while (IsPlacedByParent(*object)) object = object->Parent();
        if (object->IsActiveInScene()) Rebuild(*object);
    }
    marked.clear();
}
