#include "engine/render/screen/Window.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "game/core/MVTimeHandler.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "game/ui/pages/SwipableMenu.h"
#include "tests/gallery/LongList.h"
#include "tests/game/GameTest.h"

class PagesTest : public GameTest {
protected:
    PagesTest() { Window::OpenOffscreen({1080, 1920}); }

    void Swipe(float way, int frames = 5) {
        Vec2 from(540, 900);
        Input::Press(0, from);
        Frames(2);
        for (int i = 1; i <= frames; ++i) {
            Input::Move(0, from + Vec2(way * float(i) / float(frames), 0));
            Frames(2);
        }
    }
    void Release() {
        Input::Release(0);
        Frames(2);
    }
};

TEST_F(PagesTest, ASwipeIsAFifthOfTheScreen) {
    auto& controller = Object::Create("swipes").Add<SwipeController>();
    std::string heard;
    controller.onSwipe.Add(
        [&](SwipeDirection direction) { heard += direction == SwipeDirection::LEFT ? "<" : ">"; });
    controller.onNotSwipe.Add([&] { heard += "-"; });
    Pass(1);
    std::pair<float, const char*> cases[] = {{-216, "-"}, {-217, ">"}, {217, "<"}, {3, "-"}};
    for (auto& [way, expected] : cases) {
        heard = "";
        Swipe(way);
        Release();
        EXPECT_EQ(heard, expected) << way;
        Pass(0.5);
    }
    heard = "";
    Swipe(500);
    controller.BreakeSwipe();
    Release();
    EXPECT_EQ(heard, "");
    Input::PressKey(Key::Right);
    Frames(2);
    EXPECT_EQ(heard, ">");
}

TEST_F(PagesTest, AFingerThatScrollsAListTurnsNoPage) {
    Object& page =
        Place(R"(<template><object name="Page" anchor="center"><Canvas/><CanvasScaler/><InputReceiver/>
        <SwipeController/><instance id="List" template="ui/list" anchor="stretch"/></object></template>)");
    page.Find("List/Content")->GetRect().SetHeight(5000);
    int swipes = 0;
    page.Get<SwipeController>()->onSwipe.Add([&](SwipeDirection) { ++swipes; });
    Pass(0.5);
    for (Vec2 way : {Vec2(-300, 800), Vec2(-300, 0)}) {
        Input::Press(0, {540, 900});
        for (Vec2 gone : {Vec2(0), Vec2(-14, 22), way * 0.5f, way}) { // it rolls up a little at first
            Input::Move(0, Vec2(540, 900) + gone);
            Frames(2);
        }
        Release();
        EXPECT_EQ(swipes, way.y == 0);
    }
}

TEST_F(PagesTest, TheStripFollowsTheFingerButNotWhileAListScrolls) {
    Object& page =
        Place(R"(<template><object name="Page" anchor="center"><Canvas/><CanvasScaler/><InputReceiver/>
        <SwipeController/><SwipableMenu swipeController="Page" moveScreenObj="Strip" screenPositions="0 -1" _screenRects="First Second"
            topElements="Tab0 Tab1" topBackground="Mark" topBackgroundOverlay="Overlay"/>
        <object name="Strip" anchor="stretch"><object name="First" anchor="stretch"/><object name="Second" anchor="stretch"/></object>
        <object name="Tab0" at="-100 0" size="80 40"><SwipableTopElement/></object><object name="Tab1" at="100 0" size="120 40"><SwipableTopElement/></object>
        <object name="Mark"/><object name="Overlay"/></object></template>)");
    auto& menu = *page.Get<SwipableMenu>();
    auto run = [&](int frames) {
        while (frames-- > 0) {
            menu.UpdateSwipe();
            Frames(1);
        }
    };
    EXPECT_EQ(page.Find("Strip/Second")->GetRect().AnchoredPosition().x, 750);
    auto x = [&] { return page.Find("Strip")->GetRect().AnchoredPosition().x; };
    Pass(0.5);
    Swipe(300);
    run(30);
    EXPECT_GT(x(), 20);
    Release();
    run(120);
    EXPECT_NEAR(x(), 0, 0.1f);
    Swipe(300);
    page.Get<SwipeController>()->BreakeSwipe(); // as a list does that scrolls
    run(30);
    EXPECT_NEAR(x(), 0, 0.1f);
    Release();

    menu.ChangeScreen(1);
    Pass(0.2);
    EXPECT_EQ(page.Find("Mark")->GetRect().AnchoredPosition(), Vec2(100, 0));
    EXPECT_EQ(page.Find("Mark")->GetRect().Size(), Vec2(120, 40));
}

TEST_F(PagesTest, ALongListHasFewRows) {
    LongList& list = LongList::Make(5000);
    list.OnPoolListScroll();
    auto countRows = [&] {
        int rows = 0;
        for (int i = 0; i < 5000; ++i) rows += list.Row(i) != nullptr;
        return rows;
    };
    for (float position : {0.9f, 0.899f, 0.5f, 0.501f, 0.8f, 0.0f}) {
        list.View().SetVerticalPosition(position);
        Frames(1);
    }
    EXPECT_LE(list.RowsAlive(), 30u) << "those in the pool as well, whichever way it jumps";
    ASSERT_TRUE(list.Row(4999));
    EXPECT_EQ(list.Row(4999)->Child(0).Get<Text>()->GetText(), "4999");
    EXPECT_FALSE(list.Row(0));

    // One at a time, the list settles over some frames, also while it moves on.
    list.SetOnlyOneActionPrFrame(true);
    for (int frame = 0, rows = countRows(); frame < 60; ++frame) {
        list.View().SetVerticalPosition(1 - float(frame % 2) * 0.00001f);
        Frames(1);
        int before = std::exchange(rows, countRows());
        EXPECT_LE(std::abs(rows - before), 1);
    }
    EXPECT_TRUE(list.Row(5));
    EXPECT_FALSE(list.Row(4999));
}

TEST_F(PagesTest, AListFillsAWindowThatHasGrown) {
    LongList& list = LongList::Make(200);
    list.OnPoolListScroll();
    size_t before = list.RowsAlive();
    Window::OpenOffscreen({750, 2668});
    Frames(3);
    EXPECT_GT(list.RowsAlive(), before);
}

TEST_F(PagesTest, ADestroyedRowIsReplaced) {
    LongList& list = LongList::Make(300);
    Frames(2);
    list.OnPoolListScroll();
    list.View().SetVerticalPosition(0);
    Frames(2);
    Object* idle = list.Row(299);
    list.RemoveAtIndex(299);
    idle->DestroyNow();
    for (int round = 0; round < 10; ++round) {
        list.View().SetVerticalPosition(float(round % 2));
        Frames(2);
    }
    EXPECT_LE(list.RowsAlive(), 20u) << "rows are used again";
}

TEST_F(PagesTest, ACountdownRunsDownToItsEnd) {
    Object& label = Place(R"(<template><object name="Time" anchor="center"><Canvas/><Text/>
        <TimeUpdateUIText _visualCountdownSlider="Bar" lowerThanZeroString="ok"/><object name="Bar"><Slider/></object></object></template>)");
    auto& countdown = *label.Get<TimeUpdateUIText>();
    Slider& bar = *label.Find("Bar")->Get<Slider>();
    DateTime now = DateTime::UtcNow();
    MVTimeHandler::Tick(now);
    countdown.SetEndTime(now + TimeSpan::FromMinutes(10));
    countdown.SetStartTime(now);
    EXPECT_EQ(label.Get<Text>()->GetText(), "10m 0s");
    Pass(0.5);
    std::pair<int, float> cases[] = {{0, 1}, {5, 0.635f}, {10, 0.27f}, {60, 0.1f}};
    for (auto& [minutes, share] : cases) {
        MVTimeHandler::Tick(now + TimeSpan::FromMinutes(minutes));
        EXPECT_NEAR(bar.Value(), share, 0.001f) << minutes;
    }
    EXPECT_EQ(label.Get<Text>()->GetText(), "OK");
    label.SetActive(false);
    MVTimeHandler::Tick(now);
    EXPECT_EQ(label.Get<Text>()->GetText(), "OK") << "nobody sees it";
    label.SetActive(true);
    EXPECT_EQ(label.Get<Text>()->GetText(), "10m 0s");
    countdown.SetEndTime(now);
    countdown.SetStartTime(now);
    Pass(1);
    EXPECT_NEAR(bar.Value(), 0.27f, 0.001f);
}

TEST_F(PagesTest, StripesSweepInAlongTheirSlant) {
    Object& banner = Place(R"(<template><object name="Banner" anchor="center"><Canvas/>
        <object name="Upper" at="10 20" rot="0 0 30"><object name="Text0"><Text/></object></object>
        <object name="Lower" at="10 -20" rot="0 0 30"><object name="Text1"><Text/></object></object>
        <ScrewedLinesAnimated _upperLine="Upper" _buttomLine="Lower" _upperText="Text0" _buttomText="Text1" _textDrift="true"/></object></template>)");
    auto& lines = *banner.Get<ScrewedLinesAnimated>();
    auto place = [&](const char* name) { return banner.Find(name)->GetRect().AnchoredPosition(); };
    lines.ResetLines();
    Vec2 way = place("Upper") - Vec2(10, 20);
    EXPECT_NEAR(glm::length(way), ScrewedLinesAnimated::ScreenDistance, 0.1f);
    EXPECT_NEAR(way.y / way.x, std::tan(30 * Radians), 0.001f);
    EXPECT_NEAR(glm::length(place("Lower") - Vec2(10, -20) + way), 0, 0.1f);
    Clock::SetTimeScale(0);
    lines.AnimateLinesIn();
    Pass(0.9);
    EXPECT_EQ(place("Upper"), Vec2(10, 20));
    EXPECT_EQ(place("Lower"), Vec2(10, -20));
    lines.AnimateLinesOut(false);
    Pass(0.7);
    EXPECT_GT(place("Upper").x, 1000);
}

TEST_F(PagesTest, IdleRowsAreNotSeen) {
    LongList& list = LongList::Make(200);
    list.OnPoolListScroll();
    ASSERT_FALSE(list.object->GetAllInChildren<Text>().empty());
    list.ReturnAllPooledObj();
    EXPECT_TRUE(list.object->GetAllInChildren<Text>().empty());
}
