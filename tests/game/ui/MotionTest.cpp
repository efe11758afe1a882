#include "engine/render/Camera.h"
#include "engine/scene/Broadcast.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/text/Text.h"
#include "game/core/Broadcasts.h"
#include "game/ui/motion/TMPLowestDenominatorSize.h"
#include "tests/EngineTest.h"

class MotionTest : public EngineTest {};

TEST_F(MotionTest, ATextIsWrittenLetterByLetter) {
    auto& label =
        *Place(R"(<template><object name="Label" anchor="center" size="600 100"><Text color="#FF0000CC"/>
        <AnimateText text="ab cd" CharactersPerSecond="2"/></object></template>)")
             .Get<Text>();
    auto alphaOf = [&](int index) { return label.CharacterColors(index)[0].a; };
    Pass(0.75);
    EXPECT_NEAR(alphaOf(0), 0.8, 0.01);
    EXPECT_NEAR(alphaOf(1), 0.4, 0.05) << "half of its time is over";
    EXPECT_EQ(alphaOf(3), 0);
    Pass(1);
    EXPECT_NEAR(alphaOf(1), 0.8, 0.01);
    EXPECT_NEAR(alphaOf(3), 0.4, 0.05) << "the blank took its time too";
    Pass(1);
    EXPECT_NEAR(alphaOf(4), 0.8, 0.01);
}

TEST_F(MotionTest, LabelsTakeTheSmallestSizeOnceAllHaveTexts) {
    Object& page =
        Place(R"(<template><object name="Page" anchor="center"><TMPLowestDenominatorSize _textList="A B"/>
        <object name="A" size="200 60"><Text size="40" fit="true" wrap="false" text="a"/></object>
        <object name="B" size="200 60"><Text size="40" fit="true" wrap="false"/></object></object></template>)");
    auto &a = *page.Find("A")->Get<Text>(), &b = *page.Find("B")->Get<Text>();
    Frames(2);
    b.SetText("a rather long name");
    float needed = b.ShownSize();
    ASSERT_LT(needed, 30);
    Frames(2);
    EXPECT_EQ(a.ShownSize(), needed);
    b.SetText("b");
    Frames(2);
    EXPECT_EQ(b.ShownSize(), needed) << "it is done once";
    page.Get<TMPLowestDenominatorSize>()->ForceResetLowestSize();
    Frames(2);
    EXPECT_EQ(a.ShownSize(), 40);
    EXPECT_EQ(b.ShownSize(), 40);
}

TEST_F(MotionTest, WhatIsCoveredRestsForItsOwnEventsOnly) {
    Object& scene = Place(R"(<template><object name="Scene">
        <object name="Eye"><Camera/><DisableOnEvent disableEvents="SHOWTOOLBOX"/></object>
        <object name="Menu" anchor="center"><Canvas/><DisableOnEvent disableEvents="SHOWSCANNEDCAR SHOWTOOLBOX"/></object>
        <object name="Other" anchor="center"><Canvas/><DisableOnEvent/></object></object></template>)");
    auto shown = [&] {
        return std::array{scene.Find("Eye")->Get<Camera>()->IsEnabled(),
                          scene.Find("Menu")->Get<Canvas>()->IsEnabled(),
                          scene.Find("Other")->Get<Canvas>()->IsEnabled()};
    };
    Broadcast(&IShowScannedCar::OnShowScannedCar, false, false);
    EXPECT_EQ(shown(), (std::array{true, false, true}));
    Broadcast(&IShowToolbox::OnShowToolbox, false, false);
    EXPECT_EQ(shown(), (std::array{false, false, true}));
    Broadcast(&IShowToolbox::OnShowToolbox, false, true);
    EXPECT_EQ(shown(), (std::array{true, true, true}));
}
