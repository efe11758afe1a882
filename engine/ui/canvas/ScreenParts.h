#pragma once
#include "engine/core/Ref.h"

class AspectFitter;
class Canvas;
class CanvasGroup;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;
class Object;
class RectMask;
class SizeFitter;

// The parts of a screen object by their roles, looked up once for all walks over a canvas.
struct ScreenParts {
    Ref<Canvas> canvas;
    Ref<CanvasGroup> group;
    Ref<Graphic> graphic;
    Ref<Mask> mask;
    Ref<RectMask> rectMask;
    Ref<LayoutGroup> layout;
    Ref<LayoutElement> element;
    Ref<SizeFitter> sizeFitter;
    Ref<AspectFitter> aspectFitter;

    static const ScreenParts& Of(const Object& object);
};

// A part counts only while it is switched on.
template <class T> T* IfOn(const Ref<T>& part) {
    T* found = part.Get();
    return found && found->IsEnabled() ? found : nullptr;
}
