#include "engine/ui/layout/SizeFitter.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(SizeFitter);

void SizeFitter::SetFitsWidth(bool fits) {
    if (fits == width) return;
    width = fits;
    object->GetRect().MarkForLayout();
}

void SizeFitter::SetFitsHeight(bool fits) {
    if (fits == height) return;
    height = fits;
    object->GetRect().MarkForLayout();
}
