#include "tests/ScreenCheck.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/text/Text.h"

static bool IsOnScreen(const Text& text) {
    if (text.object->GetInParents<RectMask>()) return true; // scrolls into view
    Rect box = text.object->GetRect().GetRect();
    float width = text.TextWidth() * text.ShownSize() / text.LargestSize();
    if (text.Wraps() || text.Fits()) width = std::min(width, box.size.x);
    for (Vec2 end : {box.Center() - Vec2(width / 2, 0), box.Center() + Vec2(width / 2, 0)}) {
        Vec3 pixel = text.GetTransform().PointToWorld(Vec3(end, 0));
        if (pixel.x < 0 || pixel.y < 0 || pixel.x > float(Screen::Width()) ||
            pixel.y > float(Screen::Height()))
            return false;
    }
    return true;
}

std::string FindCutTexts(const Object& screen, bool someWaitOutside) {
    std::string cut;
    for (const Text* text : screen.GetAllInChildren<Text>()) {
        if (text->GetText().empty()) continue;
        Vec3 middle = text->GetTransform().PointToWorld(Vec3(text->object->GetRect().GetRect().Center(), 0));
        if (someWaitOutside && !Rect{{0, 0}, Vec2(Screen::Size())}.Contains(middle)) continue;
        Vec2 room = text->object->GetRect().Size();
        float leading = text->ShownSize() * 0.2f; // above the first line, where no letter reaches
        // A name from outside may end in "…": its last letter then has no place.
        bool isShortened = !text->Characters().empty() && text->Characters().back().advance == 0;
        bool fits = text->Fits() ? text->ShownSize() > text->SmallestSize() || isShortened
                                 : text->TextHeight(room.x) - leading <= room.y + 1 &&
                                       (text->Wraps() || text->TextWidth() <= room.x + 1);
        if (!fits || !IsOnScreen(*text)) cut += text->object->name + ": " + text->GetText() + "\n";
    }
    return cut;
}
