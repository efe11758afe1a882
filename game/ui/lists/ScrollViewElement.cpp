#include "game/ui/lists/ScrollViewElement.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(ScrollViewElement);

Object* ScrollViewElement::ReturnChildObj() { return std::exchange(_childObj, nullptr).Get(); }

void ScrollViewElement::SetActive(bool set) {
    if (set == _isActive) return;
    _isActive = set;
    if (_childObj) _childObj->SetActive(set);
}
