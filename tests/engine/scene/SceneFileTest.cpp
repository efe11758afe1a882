#include "engine/scene/assets/Template.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "tests/EngineTest.h"

using SceneFileTest = EngineTest;

TEST_F(SceneFileTest, MistakesAreToldWithTheirLine) {
    const std::pair<std::string, std::string> cases[] = {
        {R"(<instance template="ui/button" sise="1 1"/>)", "no such attribute: sise"},
        {R"(<instance template="ui/button" color="none/such"/>)", "_onStartColor"},
        {R"(<instance template="ui/button"><set object="Label" text="Hi"/></instance>)",
         "no such attribute: text"},
        {R"(<instance template="ui/button"><set objekt="Label" active="false"/></instance>)",
         "no such attribute: objekt"},
        {R"(<object name="a"><set active="false"/></object>)", "only in an instance"},
        {R"(<object name="a" active="on"/>)", "neither true nor false"},
        {R"(<object name="a"><Image enabled="no"/></object>)", "neither true nor false"},
        {R"(<object name="a" layer="Props"/>)", "there is no layer"},
        {R"(<param name="p" object="b" field="active"/><object name="a"/>)", "there is no part"},
        {R"(<object name="a"></objekt>)", "mismatch"},
    };
    for (auto& [line, fault] : cases) {
        std::string told;
        try {
            Template::Parse("<template>\n" + line + "\n</template>", "menu.xml");
        } catch (const Error& error) {
            told = error.what();
        }
        EXPECT_NE(told.find("menu.xml:2: "), std::string::npos) << line << "\n" << told;
        EXPECT_NE(told.find(fault), std::string::npos) << line << "\n" << told;
    }
}

TEST_F(SceneFileTest, VariantsTakeTheParametersOfTheirOriginal) {
    Object& button = Place(R"(<template>
        <instance id="Go" template="ui/button_sign" icon="icons/sign/flag" textSize="50" label="common/ok"/>
        </template>)");
    EXPECT_EQ(button.name, "Go");
    EXPECT_TRUE(button.Find("Top/Icon")->Get<Image>()->GetSprite());
    Text& label = *button.Find("Top/Label")->Get<Text>();
    EXPECT_EQ(label.LargestSize(), 50);
    EXPECT_TRUE(label.Fits()) << "as its style says";
    Frames(1);
    EXPECT_EQ(label.GetText(), "ok");
}
