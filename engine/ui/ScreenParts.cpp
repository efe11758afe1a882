#include "engine/ui/ScreenParts.h"
#include "engine/scene/Object.h"
#include "engine/ui/AspectFitter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/SizeFitter.h"

const ScreenParts& ScreenParts::Of(const Object& object) {
    std::shared_ptr<ScreenParts>& parts = object.GetRect().parts;
    if (!parts)
        parts = std::make_shared<ScreenParts>(
            ScreenParts{object.Get<Canvas>(), object.Get<CanvasGroup>(), object.Get<Graphic>(),
                        object.Get<Mask>(), object.Get<RectMask>(), object.Get<LayoutGroup>(),
                        object.Get<LayoutElement>(), object.Get<SizeFitter>(), object.Get<AspectFitter>()});
    return *parts;
}
