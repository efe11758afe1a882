#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/BasePopup.h"
#include "game/ui/widgets/MVInputfield.h"
#include "game/ui/widgets/MVToggle.h"
#include "tests/game/GameTest.h"

class WidgetsTest : public GameTest {
protected:
    Object& PlaceOnScreen(const std::string& content) {
        return *Place("<template><object name=\"Page\" "
                      "anchor=\"center\"><Canvas/><CanvasScaler/><InputReceiver/>" +
                      content + "</object></template>")
                    .Children()
                    .at(0);
    }
    // The tooltip's box, in units from the lower left corner.
    static Rect Box() {
        const RectTransform& box = Bubble().GetRect();
        return {box.AnchoredPosition() - box.Pivot() * box.Size(), box.Size()};
    }
    static Object& Bubble() { return *MVMessage::instance->object->Find("Tooltips/Bubble"); }
    static const std::string& Said() { return Bubble().Find("Label")->Get<Text>()->GetText(); }
};

TEST_F(WidgetsTest, APopupTakesTheBackButtonAway) {
    Object& popup = PlaceOnScreen(R"(<instance id="P" template="ui/popup">
        <BasePopup _backgroud="P/Background" _messageTop="P/Header" _popupPanel="P/Panel"/></instance>)");
    auto& base = *popup.Get<BasePopup>();
    Object& backButton = *MVSceneloader::instance->sceneLoaderBackBttn;
    for (bool wasShown : {true, false}) {
        backButton.SetActive(wasShown);
        base.SetPopup(true);
        base.SetPopup(false); // too early
        Pass(0.3);
        EXPECT_TRUE(base.IsActive());
        EXPECT_FALSE(backButton.IsActive());
        EXPECT_FALSE(Cover::IsFreeForNews());
        EXPECT_EQ(popup.Find("Panel")->transform.LocalScale().x, 1);
        base.Bttn_Back();
        Pass(0.3);
        EXPECT_FALSE(popup.IsActive());
        EXPECT_TRUE(Cover::IsFreeForNews());
        EXPECT_EQ(backButton.IsActive(), wasShown);
    }
}

TEST_F(WidgetsTest, TheBackButtonReturnsWithTheLastOfTwoPopups) {
    auto place = [&] {
        return PlaceOnScreen(R"(<instance id="P" template="ui/popup">
            <BasePopup _backgroud="P/Background" _messageTop="P/Header" _popupPanel="P/Panel"/></instance>)")
            .Get<BasePopup>();
    };
    BasePopup* popups[] = {place(), place()};
    Object& backButton = *MVSceneloader::instance->sceneLoaderBackBttn;
    backButton.SetActive(true);
    for (bool isOpen : {true, true, false})
        for (BasePopup* popup : popups) {
            popup->SetPopup(isOpen);
            Pass(0.3);
            EXPECT_EQ(backButton.IsActive(), !isOpen && popup == popups[1]);
        }
}

TEST_F(WidgetsTest, AToggleThatIsOffLimitsKeepsItsState) {
    Object& object = PlaceOnScreen(R"(<instance template="ui/toggle"/>)");
    auto& toggle = *object.Get<MVToggle>();
    auto color = [&] { return object.Find("Track")->Get<Image>()->GetColor().ToHex(); };
    int changes = 0, refusals = 0;
    toggle.OnToggleChange.Add([&] { ++changes; });
    toggle.OnInactiveClick = [&] { ++refusals; };
    std::string on = color();
    toggle.Bttn_PressToggle();
    Pass(0.2);
    EXPECT_FALSE(toggle.IsActive());
    EXPECT_EQ(object.Find("Knob")->GetRect().AnchoredPosition().x, -20);
    EXPECT_NE(color(), on);
    toggle.SetInteractable(false, false);
    toggle.SetMVToggle(true, false);
    Pass(0.2);
    EXPECT_EQ(color(), "E6ECF7") << "the inactive one";
    toggle.Bttn_PressToggle();
    EXPECT_TRUE(toggle.IsActive());
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(refusals, 1);
}

TEST_F(WidgetsTest, AFieldSaysWhatIsWrongAndCalmsDown) {
    Object& object = PlaceOnScreen(R"(<instance template="ui/field" at="0 200"/>)");
    auto& field = *object.Get<MVInputfield>();
    Color calm = object.Get<Image>()->GetColor();
    field.OnError("no");
    Pass(0.2);
    EXPECT_EQ(Said(), "no");
    EXPECT_EQ(object.Get<Image>()->GetColor(), Color(1, 0, 0));
    EXPECT_NE(object.Find("Room")->GetRect().AnchoredPosition(), Vec2(0));
    Pass(1.2);
    EXPECT_EQ(object.Get<Image>()->GetColor(), calm);
    EXPECT_EQ(object.Find("Room")->GetRect().AnchoredPosition(), Vec2(0));
    Pass(1);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
}

TEST_F(WidgetsTest, TooltipsStayOnTheScreenAndPointAtTheirTarget) {
    Object& target = PlaceOnScreen(R"(<object name="Target" size="10 10"/>)");
    std::string longText(100, 'm');
    for (size_t i = 5; i < longText.size(); i += 6) longText[i] = ' ';
    for (ToolTipAnchor anchor :
         {ToolTipAnchor::TOP, ToolTipAnchor::BUTTOM, ToolTipAnchor::LEFT, ToolTipAnchor::RIGHT})
        for (Vec2 place : {Vec2(0, 0), Vec2(370, 660), Vec2(-370, -660)})
            for (const std::string& text : {std::string("short"), longText}) {
                target.GetRect().SetAnchoredPosition(place);
                TooltipsHandler::ShowTooltip(text, target).SetAnchor(anchor).SetOffset(30).Start();
                Rect box = Box();
                EXPECT_GE(box.min.x, 9.9f);
                EXPECT_GE(box.min.y, 9.9f);
                EXPECT_LE(box.Max().x, 740.1f);
                EXPECT_LE(box.Max().y, 1324.1f);
                EXPECT_LE(box.size.x, 510);
                if (place != Vec2(0, 0)) continue;
                Vec2 toBox = box.Center() - Vec2(375, 667);
                EXPECT_EQ(anchor, toBox.y > 30    ? ToolTipAnchor::TOP
                                  : toBox.y < -30 ? ToolTipAnchor::BUTTOM
                                  : toBox.x < 0   ? ToolTipAnchor::LEFT
                                                  : ToolTipAnchor::RIGHT);
            }
}

TEST_F(WidgetsTest, ATooltipCoversNoTargetAtTheEdge) {
    Object& target = PlaceOnScreen(R"(<object name="Target" size="100 80"/>)");
    for (float y : {-620.0f, 620.0f}) {
        target.GetRect().SetAnchoredPosition({0, y});
        auto wanted = y < 0 ? ToolTipAnchor::BUTTOM : ToolTipAnchor::TOP;
        TooltipsHandler::ShowTooltip("short", target).SetAnchor(wanted).SetOffset(45).Start();
        EXPECT_GT(std::abs(Box().Center().y - (667 + y)), 45 + Box().size.y / 2 - 1);
    }
}

TEST_F(WidgetsTest, ATooltipLeavesItsTargetWholeWhateverDistanceIsAskedFor) {
    Object& target = PlaceOnScreen(R"(<object name="Target" pivot="0 1" at="-60 100" size="120 200"/>)");
    Rect seen{{315, 567}, {120, 200}};
    for (ToolTipAnchor anchor :
         {ToolTipAnchor::TOP, ToolTipAnchor::BUTTOM, ToolTipAnchor::LEFT, ToolTipAnchor::RIGHT}) {
        TooltipsHandler::ShowTooltip("short", target).SetAnchor(anchor).SetOffset(10).Start();
        Vec2 gap = glm::max(Box().min - seen.Max(), seen.min - Box().Max());
        EXPECT_NEAR(std::max(gap.x, gap.y), 20, 0.1f) << NameOf(anchor);
    }
}

TEST_F(WidgetsTest, ATooltipGoesWithItsTargetAndWhenThatIsScrolledOrCovered) {
    Object& list = PlaceOnScreen(R"(<object name="List" size="400 400"><ScrollView content="Rows"/>
        <object id="Rows" size="400 900"><object name="Row" size="100 80"/></object></object>)");
    auto show = [&] {
        TooltipsHandler::ShowTooltip("a", *list.Find("Rows/Row")).SetAnchor(ToolTipAnchor::TOP).Start();
        Pass(0.3);
        EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());
    };
    show();
    list.Get<ScrollView>()->OnWheel({0, -1});
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
    show();
    Object& cover = PlaceOnScreen(R"(<object name="Panel"><Cover/></object>)");
    Pass(0.1);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
    show(); // on purpose, as what a message says of the screen below it
    cover.Destroy();
    list.SetActive(false);
    Pass(0.1);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
}

TEST_F(WidgetsTest, ATooltipTakesThePlaceOfTheOther) {
    Object& target = PlaceOnScreen(R"(<object name="Target" size="10 10"/>)");
    std::string hidden;
    auto show = [&](const char* text) {
        return TooltipsHandler::ShowTooltip(text, target)
            .SetAnchor(ToolTipAnchor::TOP)
            .SetOnHideAction([&hidden, text] { hidden += text; });
    };
    show("a").SetAutodisable(1).Start();
    Pass(0.3);
    show("b").SetAutodisable(2).SetDelay(0.5f).Start();
    EXPECT_EQ(Said(), "b");
    EXPECT_EQ(hidden, "a");
    Pass(2.4);
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip()) << "the first one's time is over, not this one's";
    Pass(0.2);
    EXPECT_FALSE(TooltipsHandler::IsShowingTooltip());
    EXPECT_EQ(hidden, "ab");

    target.GetRect().SetAnchoredPosition({0, 900});
    show("c").SetFollowTargetPosition(true, true).Start();
    Pass(0.5);
    EXPECT_FALSE(Bubble().IsActive()) << "its target is off the screen";
}
