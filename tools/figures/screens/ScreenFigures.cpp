#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "tests/gallery/LongList.h"
#include "tools/figures/Figure.h"
#include <GLES3/gl3.h>

static constexpr double FrameTime = 1.0 / 60;

static const Figure canvas("500 screen objects laid out and batched with new texts", "ms", [] {
    std::string rows;
    for (int i = 0; i < 100; ++i)
        rows += "<object name='Row' size='700 60'><Image sprite='icons/ui/card'/><Row spacing='5'/>"
                "<object name='Icon' size='50 50'><Image sprite='icons/item/greens'/></object>"
                "<object name='Name' size='300 50'><Text/></object><object name='Amount' size='90 "
                "50'><Text/></object>"
                "<object name='Mark' size='100 50'><Image sprite='icons/ui/pill'/></object></object>";
    auto page =
        Template::Parse("<template><object name='Screen' anchor='center'><Canvas/><CanvasScaler/><Column/>" +
                        rows + "</object></template>");
    Object& screen = page->Instantiate();
    Loop::Frame(FrameTime);
    auto texts = screen.GetAllInChildren<Text>();
    int round = 0;
    return ShortestOf(200, [&] {
        ++round;
        for (Text* text : texts) text->SetText("Some words " + std::to_string(round));
        Layout::RebuildAll();
        screen.Get<Canvas>()->Batch();
    });
});

static const Figure picture("a page of the gallery drawn in software", "pictures a second", [] {
    auto page = Template::Parse(Assets::Read("../tests/gallery/controls.xml"));
    page->Instantiate();
    Loop::Frame(FrameTime);
    return 1000 / ShortestOf(30, [] {
               Screen::DrawNextFrames(1);
               Loop::Frame(FrameTime);
               glFinish();
           });
});

static const Figure longText("a label of 15,000 characters takes a new text", "ms", [] {
    Object& object = Object::Create("Log");
    object.MakeRect();
    object.rect->SetSize({700, 1200});
    Text& label = object.Add<Text>();
    std::string text;
    while (text.size() < 15000) text += "<color=#FF8800>12:34:56</color> something <b>happened</b>\n";
    int round = 0;
    return ShortestOf(50, [&] {
        label.SetText(text + std::to_string(++round));
        label.Rebuild();
    });
});

// A second of a fast swipe: 150 units a frame, so that rows come and go in each.
static void Fling(LongList& list, float direction) {
    RectTransform& content = list.View().Content()->GetRect();
    for (int frame = 0; frame < 60; ++frame) {
        content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(0, 150 * direction));
        Loop::Frame(FrameTime);
        list.object->GetInParents<Canvas>()->Batch();
    }
}

static const Figure longList("a list of 5,000 rows scrolls on, in a frame", "ms", [] {
    LongList& list = LongList::Make(5000);
    Loop::Frame(FrameTime);
    return ShortestOf(30, [&] { Fling(list, 1); }) / 60;
});

static const Figure rowsAlive("a list of 5,000 rows keeps alive", "rows", [] {
    LongList& list = LongList::Make(5000);
    Loop::Frame(FrameTime);
    for (float direction : {1, 1, -1}) Fling(list, direction);
    return double(list.RowsAlive());
});
