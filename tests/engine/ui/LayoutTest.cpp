#include "engine/ui/layout/Layout.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/Line.h"
#include "tests/EngineTest.h"
#include <map>

class LayoutTest : public EngineTest {
protected:
    Object& PlaceOnCanvas(const std::string& objects) {
        return Place("<template><object name='Canvas' anchor='center'><Canvas/><CanvasScaler/>" + objects +
                     "</object></template>");
    }
    static Vec2 SizeOf(const Object& root, const char* path) { return root.Find(path)->GetRect().Size(); }
    static Vec2 PlaceOf(const Object& root, const char* path) {
        return root.Find(path)->GetRect().AnchoredPosition();
    }
};

TEST_F(LayoutTest, CanvasesFillTheScreen) {
    struct {
        glm::ivec2 pixels;
        Vec2 units;
        float scale;
    } cases[] = {{{750, 1334}, {750, 1334}, 1},
                 {{1125, 2436}, {750, 1624}, 1.5f},
                 {{1536, 2048}, {1000.5f, 1334}, 2048 / 1334.0f}};
    Object& canvas = PlaceOnCanvas("<object name='Corner' anchor='top-right' size='2 2'/>");
    for (auto& [pixels, units, scale] : cases) {
        Window::OpenOffscreen(pixels);
        Frames(1);
        EXPECT_NEAR(canvas.Get<Canvas>()->Size().x, units.x, 0.01f);
        EXPECT_NEAR(canvas.Get<Canvas>()->Size().y, units.y, 0.01f);
        EXPECT_FLOAT_EQ(canvas.Get<Canvas>()->Scale(), scale);
        Vec3 corner = canvas.Find("Corner")->transform.Position();
        EXPECT_NEAR(corner.x, float(pixels.x), 0.01f);
        EXPECT_NEAR(corner.y, float(pixels.y), 0.01f);
    }
}

TEST_F(LayoutTest, ASizeThatNeverSettlesStillEndsTheFrame) {
    Object& canvas = PlaceOnCanvas(R"(
        <object name='Outer' size='9 9'><Column/><SizeFitter height='true'/>
          <object name='Hidden' anchor='stretch' active='false'/>
          <object name='Boundless' size='9 9'/></object>)");
    canvas.Find("Outer/Boundless")->GetRect().SetHeight(NAN);
    Frames(2);
    EXPECT_TRUE(RectTransform::MarkedForLayout().empty());
}

TEST_F(LayoutTest, NestedFittersAreFinalAfterOneRebuild) {
    Object& canvas = PlaceOnCanvas(R"(
        <object name='Outer' size='9 9'><Column padding='1 2 3 4' spacing='10'/><SizeFitter width='true' height='true'/>
          <object name='Middle' size='9 9'><Row spacing='5'/><SizeFitter width='true' height='true'/>
            <object name='Inner' size='9 9'><Grid cellSize='20 30' columns='2'/><SizeFitter width='true' height='true'/>
              <object name='a'/><object name='b'/><object name='c'/>
            </object>
            <object name='Side' size='50 10'/>
          </object>
          <object name='Below' size='10 7'/>
        </object>)");
    Object& outer = *canvas.Find("Outer");
    Layout::Rebuild(outer);
    EXPECT_EQ(SizeOf(outer, "Middle/Inner"), Vec2(40, 60));
    EXPECT_EQ(SizeOf(outer, "Middle"), Vec2(95, 60));
    EXPECT_EQ(outer.GetRect().Size(), Vec2(99, 83));
    EXPECT_EQ(PlaceOf(outer, "Middle/Inner/c"), Vec2(10, -45));
    EXPECT_EQ(PlaceOf(outer, "Middle/Side"), Vec2(70, -5));
    EXPECT_EQ(PlaceOf(outer, "Below"), Vec2(6, -77.5f));

    outer.Find("Middle/Inner/a")->SetActive(false);
    outer.Find("Middle/Side")->Destroy();
    Frames(1);
    EXPECT_EQ(outer.GetRect().Size(), Vec2(44, 53));
    EXPECT_EQ(PlaceOf(outer, "Middle/Inner/c"), Vec2(30, -15));
}

TEST_F(LayoutTest, LastRowOfAGridIsAlignedAsTheWhole) {
    for (auto& [align, x] : std::map<std::string, float>{{"TopLeft", 10}, {"Top", 25}, {"TopRight", 40}}) {
        Object& canvas =
            PlaceOnCanvas("<object name='Grid' size='50 60'><Grid cellSize='20 30' columns='2' align='" +
                          align + "'/><object/><object/><object name='last'/></object>");
        Layout::Rebuild(canvas);
        EXPECT_EQ(PlaceOf(canvas, "Grid/last"), Vec2(x, -45)) << align;
    }
}

TEST_F(LayoutTest, ANegativeHeightTakesTheSpacingBack) {
    Object& list = *PlaceOnCanvas(R"(
        <object name='List' size='100 500'><Column spacing='33' stretch='true'/>
          <object name='a' size='10 120'/>
          <object name='b' size='10 120'><LayoutElement preferredHeight='-33'/></object>
          <object name='c' size='10 120' pivot='0 1'/>
        </object>)")
                        .Find("List");
    Frames(1);
    EXPECT_EQ(PlaceOf(list, "c"), Vec2(0, -153));
    EXPECT_EQ(SizeOf(list, "c"), Vec2(100, 120));
    list.Find("b")->Get<LayoutElement>()->SetPreferredHeight(50.0f);
    Frames(1);
    EXPECT_EQ(PlaceOf(list, "c"), Vec2(0, -236));
    list.Find("b")->Get<LayoutElement>()->SetIgnored(true);
    Frames(1);
    EXPECT_EQ(PlaceOf(list, "c"), Vec2(0, -153));
}

TEST_F(LayoutTest, ChildrenKeepTheirPlacesWhenTheGroupIsOff) {
    Object& list = *PlaceOnCanvas(R"(
        <object name='List' size='100 500'><Column/><object name='a' size='10 10'/><object name='b' size='10 10'/>
        </object>)")
                        .Find("List");
    Frames(1);
    list.Get<Column>()->SetEnabled(false);
    list.Find("b")->MakeFirst();
    list.Find("a")->GetRect().SetAnchoredPosition({3, 4});
    Frames(1);
    EXPECT_EQ(PlaceOf(list, "a"), Vec2(3, 4));
    list.Get<Column>()->SetEnabled(true);
    Frames(1);
    EXPECT_EQ(PlaceOf(list, "a"), Vec2(5, -15));
}

TEST_F(LayoutTest, ARatioIsKept) {
    Object& box = *PlaceOnCanvas(R"(
        <object name='Box' size='200 100'>
          <object name='Fit'><AspectFitter ratio='1'/></object>
          <object name='Cover'><AspectFitter ratio='1' mode='CoverParent'/></object>
          <object name='Line' size='200 50'><Row align='Right'/>
            <object name='a' size='1 50'><AspectFitter ratio='3' mode='WidthFollowsHeight'/></object>
          </object>
        </object>)")
                       .Find("Box");
    Frames(1);
    EXPECT_EQ(SizeOf(box, "Fit"), Vec2(100, 100));
    EXPECT_EQ(SizeOf(box, "Cover"), Vec2(200, 200));
    EXPECT_EQ(SizeOf(box, "Line/a"), Vec2(150, 50));
    EXPECT_EQ(PlaceOf(box, "Line/a"), Vec2(125, -25));
}
