#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "game/ui/Cover.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "tests/EngineTest.h"

class ButtonTest : public EngineTest {
protected:
    ButtonTest() {
        page =
            &Place(R"(<template><object name="Page" anchor="center"><Canvas/><CanvasScaler/><InputReceiver/>
            <instance name="Left" template="ui/button" at="-190 0"/><instance name="Right" template="ui/button" at="190 0"/>
            <instance template="ui/list" at="0 -400" size="600 300"><set object="Content">
              <instance name="Row" template="ui/button" size="300 600"/>
            </set></instance></object></template>)");
        Count(*page->Find("Left"), left);
        Count(*page->Find("Right"), right);
        Count(*page->Find("List/Content/Row"), row);
        Frames(2);
    }
    static void Count(Object& button, int& clicks) {
        button.Get<MVButton>()->OnAnimateUpCompleted.Add([&] { ++clicks; });
    }
    static Vec2 PlaceOf(const Object& object) { return object.transform.Position(); }
    void Press(const char* name) {
        Input::Press(0, PlaceOf(*page->Find(name)));
        Frames(2);
    }
    void Move(Vec2 to) {
        Input::Move(0, to);
        Frames(2);
    }
    void Release() {
        Input::Release(0);
        Frames(2);
    }
    float HeightOfTop(const char* name) const {
        return page->Find(std::string(name) + "/Top")->GetRect().AnchoredPosition().y;
    }

    Object* page;
    int left = 0, right = 0, row = 0;
};

TEST_F(ButtonTest, ClicksOnceItsTopIsUpAgain) {
    EXPECT_EQ(HeightOfTop("Left"), 6);
    Press("Left");
    EXPECT_EQ(HeightOfTop("Left"), 0);
    Release();
    EXPECT_EQ(left, 0);
    Pass(0.12);
    EXPECT_EQ(left, 1);
    EXPECT_EQ(HeightOfTop("Left"), 6);
}

TEST_F(ButtonTest, WhatCoversTheScreenSinceThePressTakesItBack) {
    Press("Left");
    Release();
    Object& popup = Object::Create("Popup");
    popup.Add<Cover>();
    Pass(0.2);
    EXPECT_EQ(left, 0);
    Press("Left"); // it is on the popup, or would not be in reach
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 1);
}

TEST_F(ButtonTest, AFingerThatLeavesTakesThePressBack) {
    Vec2 place = PlaceOf(*page->Find("Left"));
    Press("Left");
    Move(place + Vec2(0, 300));
    Pass(0.2);
    EXPECT_EQ(HeightOfTop("Left"), 6);
    Move(place);
    EXPECT_EQ(HeightOfTop("Left"), 0);
    Move(place + Vec2(0, 300));
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 0);
    Press("Left");
    Move(place + Vec2(0, 300));
    Move(place);
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 1);
}

TEST_F(ButtonTest, OnlyTheLastOneClicksAndOnlyWhileItMay) {
    Press("Left");
    Release();
    Press("Right");
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 0);
    EXPECT_EQ(right, 1);

    Press("Left");
    Release();
    page->Find("Left")->Get<MVButton>()->SetInteractable(false);
    Pass(0.2);
    EXPECT_EQ(left, 0);
}

TEST_F(ButtonTest, AListThatScrollsIsNoPress) {
    Press("List/Content/Row");
    for (int i = 1; i <= 10; ++i) Move(PlaceOf(*page) + Vec2(0, -400 + 10 * i));
    Release();
    Pass(0.2);
    EXPECT_EQ(row, 0);
    Pass(2);
    Input::Press(0, PlaceOf(*page) + Vec2(0, -400));
    Frames(2);
    Release();
    Pass(0.2);
    EXPECT_EQ(row, 1);
}

TEST_F(ButtonTest, ASwipeIsNoPress) {
    struct Case {
        const char* what;
        Vec2 way;
        int clicks;
    };
    for (auto& [what, way, clicks] :
         {Case{"a finger that slips", {-40, 30}, 1}, Case{"a swipe", {-100, 30}, 0},
          Case{"up, where nothing scrolls", {10, 60}, 1}}) {
        left = 0;
        Vec2 start = PlaceOf(*page->Find("Left")) - way / 2.0f;
        Input::Press(0, start);
        Frames(2);
        Move(start + way);
        Release();
        Pass(0.2);
        EXPECT_EQ(left, clicks) << what;
        EXPECT_EQ(HeightOfTop("Left"), 6) << what;
    }
    // It takes no tap from another finger, unless that rests on what moves away.
    left = 0;
    Input::Press(1, PlaceOf(*page->Find("Left")));
    Input::Press(0, PlaceOf(*page) + Vec2(0, 200));
    Frames(2);
    Move(PlaceOf(*page) + Vec2(200, 200));
    Release();
    Input::Release(1);
    Pass(0.2);
    EXPECT_EQ(left, 1);
    Press("Left");
    page->Find("Left")->GetRect().SetAnchoredX(200);
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 1);
}

TEST_F(ButtonTest, HeldDownItRunsItsOtherAction) {
    auto& button = *page->Find("Left")->Get<MVButton>();
    int refused = 0;
    button.SetToPressedWithFunction([&] { ++refused; });
    Press("Left");
    Release();
    Pass(0.2);
    EXPECT_EQ(refused, 1);
    EXPECT_EQ(left, 0);
    EXPECT_EQ(HeightOfTop("Left"), 0);
    button.SetIsPressed(false);
    Press("Left");
    Release();
    Pass(0.2);
    EXPECT_EQ(left, 1);
}

TEST_F(ButtonTest, ClicksWhileTheGameStandsStill) {
    Clock::SetTimeScale(0);
    for (const char* name : {"Left", "Right"}) {
        page->Find(name)->Get<MVButton>()->SetIgnoreTimeScale(name == std::string("Right"));
        Press(name);
        Release();
        Pass(0.2);
    }
    EXPECT_EQ(left, 0);
    EXPECT_EQ(right, 1);
}

TEST_F(ButtonTest, ShowsABadge) {
    auto& hold = *page->Find("Left")->Get<ButtonHold>();
    Object& badge = *page->Find("Left/Badge");
    hold.SetNotification(-1);
    Pass(0.2);
    EXPECT_TRUE(badge.IsActive());
    EXPECT_EQ(badge.Child(0).Get<Text>()->GetText(), "!");
    Input::Press(0, PlaceOf(badge) + Vec2(0, 10)); // where it stands out from the button
    Release();
    Pass(0.12);
    EXPECT_EQ(left, 1);
    hold.SetNotification(0);
    EXPECT_TRUE(badge.IsActive());
    Pass(0.2);
    EXPECT_FALSE(badge.IsActive());
}
