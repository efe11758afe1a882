#include "engine/ui/canvas/ScreenParts.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/widgets/Graphic.h"

const ScreenParts& ScreenParts::Of(const Object& object) {
    std::shared_ptr<ScreenParts>& parts = object.GetRect().parts;
    if (!parts)
        parts = std::make_shared<ScreenParts>(
            ScreenParts{object.Get<Canvas>(), object.Get<CanvasGroup>(), object.Get<Graphic>(),
                        object.Get<Mask>(), object.Get<RectMask>(), object.Get<LayoutGroup>(),
                        object.Get<LayoutElement>(), object.Get<SizeFitter>(), object.Get<AspectFitter>()});
    return *parts;
}
