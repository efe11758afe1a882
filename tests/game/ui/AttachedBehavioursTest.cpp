#include "engine/core/Log.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "tests/EngineTest.h"

// The small components that designers put on the objects of a screen.
class AttachedBehavioursTest : public EngineTest {
protected:
    Object& Page(const std::string& content) {
        return Place(R"(<template><object name="page" anchor="center"><Canvas/><InputReceiver/>)" + content +
                     "</object></template>");
    }
};

TEST_F(AttachedBehavioursTest, AnObjectAppearsAfterItsDelayOfGameTime) {
    Object& late = *Page(R"(<ActivateWithDelay activateObject="late" delayInSec="1"/>
        <object name="late" active="false"/>)")
                        .Find("late");
    Clock::SetTimeScale(0.5f);
    Pass(1.9);
    EXPECT_FALSE(late.IsActive());
    Pass(0.2);
    EXPECT_TRUE(late.IsActive());
}

TEST_F(AttachedBehavioursTest, AnElementWaitsAndThenSpeedsUpToWhereItsTargetIsByThen) {
    Object& page = Page(R"(<UIAnimationMoveTo moveThis="coin" target="purse" offsetX="-20" delay="0.5"/>
        <object name="coin" size="9 9"/><object name="purse" at="7 7" size="9 9"/>)");
    RectTransform& coin = page.Find("coin")->GetRect();
    Pass(0.4);
    EXPECT_EQ(coin.AnchoredPosition(), Vec2(0, 0));
    page.Find("purse")->GetRect().SetAnchoredPosition({120, 80});
    Pass(0.6);
    EXPECT_NEAR(coin.AnchoredPosition().y, 10, 2) << "an eighth of the way in half the time";
    Pass(0.6);
    EXPECT_EQ(coin.AnchoredPosition(), Vec2(100, 80));
}

TEST_F(AttachedBehavioursTest, AForcedLayoutCanBeMeasuredInTheFrameInWhichItIsShown) {
    for (bool isForced : {false, true}) {
        Object& note = *Page(R"(<object name="note" active="false" size="200 1">
            <Text size="40" text="a few words that need lines"/><SizeFitter height="true"/>)" +
                             std::string(isForced ? "<ForceUIUpdate/>" : "") + "</object>")
                            .Find("note");
        note.SetActive(true);
        EXPECT_EQ(note.GetRect().Size().y > 40, isForced);
    }
}

TEST_F(AttachedBehavioursTest, AFilmedThingIsFramedWhereItsRectangleLies) {
    Object& page = Page(R"(<object name="eye"><VirtualCamera/></object>
        <object name="thing" active="false"><DragToRotateObject/></object>
        <object name="view" size="750 1000"><TextureImage/>
          <MatchVirtualCameraToRT _virtualCamera="eye" _rawImage="view" _targetRT="frame" _parentRT="view"
              _dragToRotateObject="thing"/>
          <object name="frame" at="0 -400" size="750 250"/></object>)");
    const std::pair<int, float> shiftByHeight[] = {{1334, 0.1f}, {667, 0.0333f}, {2668, 0}};
    for (auto [height, shift] : shiftByHeight) {
        Window::OpenOffscreen({750, height});
        Frames(2);
        const Rect& uv = page.Find("view")->Get<TextureImage>()->Uv();
        EXPECT_NEAR(uv.min.y, shift, 0.001) << height;
        EXPECT_NEAR(uv.size.y, 1, 0.001) << "the picture is moved, not stretched";
        EXPECT_EQ(page.Find("thing")->Get<DragToRotateObject>()->ScreenOffset, uv.min.y);
    }
    Window::OpenOffscreen();
    EXPECT_EQ(page.Find("eye")->Get<VirtualCamera>()->softZoneHeight, 0.25f);
}

TEST_F(AttachedBehavioursTest, AProbingButtonTellsItsNameWhileItIsDragged) {
    Object& listener = Page(R"(<object name="probe" size="400 400"><Image/><TempBtn/></object>)");
    std::string said;
    Log::OnMessage().Add(&listener, [&](const Log::Message& message) { said = message.text; });
    Frames(1);
    Input::Press(0, {375, 667});
    Frames(2);
    EXPECT_EQ(said, "");
    Input::Move(0, {450, 667});
    Frames(2);
    EXPECT_EQ(said, "Dragging probe");
    Input::Release(0);
    Frames(1);
    Log::OnMessage().Remove(&listener);
}
