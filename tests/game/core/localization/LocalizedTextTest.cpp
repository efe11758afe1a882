#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "tests/game/GameTest.h"

class LocalizedTextTest : public GameTest {};

TEST_F(LocalizedTextTest, ANewLanguageReachesEveryLabelEvenHiddenOnes) {
    Object& screen = Place(R"(<template><object name="Screen" anchor="center"><Canvas/>
        <object name="Shown"><Text/><LocalizedTextItem group="common" key="issue_no_internet"/></object>
        <object name="Hidden" active="false"><Text/>
          <LocalizedTextItem key="online" _addString="&gt; {0} &lt;" _capitalize="true"/></object>
        <object name="Button" size="10 50"><object name="Label"><Text wrap="false"/><SizeFitter width="true"/>
          <LocalizedTextButton key="just_now" parentRecttransform="Button"/></object></object>
        </object></template>)");
    Frames(1);
    auto text = [&](const char* name) { return screen.Find(name)->Get<Text>()->GetText(); };
    EXPECT_EQ(text("Shown"), "No internet");
    EXPECT_EQ(text("Hidden"), "");
    float width = screen.Find("Button")->GetRect().Size().x;
    EXPECT_GT(width, 60);
    LocalizationManager::instance->SetLanguage(Language::DE, nullptr);
    Frames(2);
    EXPECT_EQ(text("Shown"), LocalizationManager::GetLozalizedString("issue_no_internet"));
    EXPECT_NE(text("Shown"), "No internet");
    EXPECT_EQ(text("Hidden"), "> " + LocalizationManager::GetLozalizedString("online") + " <");
    EXPECT_NE(screen.Find("Button")->GetRect().Size().x, width);
}
