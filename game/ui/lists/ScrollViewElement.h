#pragma once
#include "engine/scene/Component.h"

// Keeps the place of a row in a long list.
class ScrollViewElement : public Component {
public:
    bool HasChildObj() const { return bool(_childObj); }
    Object* ChildObj() const { return _childObj.Get(); }
    void SetChildObj(Object* row) { _childObj = row; }
    // Hands the row out, and forgets it.
    Object* ReturnChildObj();
    void SetActive(bool set);

private:
    Ref<Object> _childObj;
    bool _isActive = true;
};
