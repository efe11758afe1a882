#include "engine/ui/text/Text.h"
#include "engine/core/text/Utf8.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/layout/Layout.h"
#include "tests/EngineTest.h"
#include <algorithm>

class TextTest : public EngineTest {
protected:
    Text& Label(const std::string& fields) {
        return *Place("<template><object name='Label' size='200 100'><Text " + fields +
                      "/></object></template>")
                    .Get<Text>();
    }
    // What the tags make of each character: bold ones in capitals, pictures as their number, gaps as "_".
    static std::string Read(const std::string& text) {
        std::string read;
        for (auto& character : ParseText(text, *TextStyle::Find("label"), true)) {
            if (character.sprite >= 0) read += std::to_string(character.sprite);
            if (character.gap != 0) read += '_';
            if (!character.code) continue;
            std::string letter = Utf8::Encode({&character.code, 1});
            read += character.cut == Letters::Cut::Bold ? char(std::toupper(letter[0])) : letter[0];
            if (character.color) read += "=" + character.color->ToHex(true);
            if (character.raise != 0) read += character.raise > 0 ? "^" : ".";
        }
        return read;
    }
};

TEST_F(TextTest, TagsAreReadAsTheyStand) {
    const std::pair<const char*, const char*> cases[] = {
        {"a</b> <b>x <sprite=10> <foo>", "a X 10 <FOO>"},
        {"<b>a<b>b</b>c</b>d", "ABCd"},
        {"<color=red>a<#00FF0080>b</color>c</color>d", "a=FF0000FFb=00FF0080c=FF0000FFd"},
        {"<color=#12>a", "<color=#12>a"},
        {"1<sup>s</sup>x<sub>y", "1s^xy."},
        {"<sprite index=3><sprite=43 tint=1><sprite=x>", "343<sprite=x>"},
        {"<space=-1em>a<voffset=0.5em>b</voffset>c<voffset=5>", "_ab^c<voffset=5>"},
        {"a < b > c <", "a < b > c <"},
        {"<font=\"no such font\">a</font></font>b<br>c", "ab\nc"},
    };
    for (auto& [text, read] : cases) EXPECT_EQ(Read(text), read);
    EXPECT_EQ(PlainText("<b>Привет</b> <sprite=1>x"), "Привет x");
    EXPECT_EQ(Read("<b>a</b>" + Verbatim("<b>x</b><lt>")), "A<b>x</b><lt>");
}

TEST_F(TextTest, ANameFromOutsideIsCutAtAReadableSize) {
    Text& name = Label("size='32' fit='true' wrap='false' tags='false' align='Left'");
    name.SetText(std::string(40, 'W'));
    EXPECT_EQ(name.ShownSize(), 24);
    auto shown = std::ranges::count(name.Characters(), true, &Text::Character::isVisible);
    EXPECT_GT(shown, 5);
    EXPECT_LE(float(shown) * name.Characters()[0].advance, 200 + 24);
    name.SetText("Kim");
    EXPECT_EQ(name.ShownSize(), 32);
}

// They come to the letters that are there already, which stay as they are.
TEST_F(TextTest, LettersOfEveryAlphabetAreDrawn) {
    Text& label = *Place("<template><object anchor='center'><Canvas/><object anchor='center' size='700 200'>"
                         "<Text size='100'/></object></object></template>")
                       .GetAllInChildren<Text>()
                       .at(0);
    auto draw = [&](const std::string& text) {
        label.SetText(text);
        Frames(1);
        return Screen::Capture().pixels;
    };
    auto nothing = draw(""), plain = draw("Ag");
    std::vector<std::vector<uint8_t>> seen = {nothing, plain};
    for (const char* text : {"Öß", "Жя", "Őž"}) {
        auto letters = draw(text);
        EXPECT_EQ(std::ranges::count(seen, letters), 0) << text;
        seen.push_back(letters);
    }
    EXPECT_EQ(draw("Ag"), plain);
}

TEST_F(TextTest, LinesBreakBetweenWords) {
    Text& label = Label("text='one two three four five six seven' size='40'");
    float line = label.PreferredSize(1);
    label.object->GetRect().SetWidth(2000);
    EXPECT_NEAR(label.PreferredSize(1), 48, 0.1f);
    EXPECT_NEAR(line, 48 * 4, 0.1f);
    // Exactly as wide as the text needs: it stays on one line.
    label.object->GetRect().SetWidth(label.PreferredSize(0));
    EXPECT_NEAR(label.PreferredSize(1), 48, 0.1f);
    label.SetText("a no\u00a0break");
    label.object->GetRect().SetWidth(label.PreferredSize(0) - 5);
    EXPECT_NEAR(label.PreferredSize(1), 96, 0.1f);
    label.SetText("Donaudampfschifffahrtsgesellschaft");
    EXPECT_GT(label.PreferredSize(1), 96);
}

TEST_F(TextTest, ATextThatFitsIsAsLargeAsItsBoxAllows) {
    Text& label = Label("text='Donaudampfschifffahrt and more' size='40' fit='true'");
    float size = label.ShownSize();
    EXPECT_GT(size, 12);
    EXPECT_LT(size, 25);
    label.object->GetRect().SetSize({1000, 100});
    EXPECT_EQ(label.ShownSize(), 40);
    label.SetFits(false);
    label.SetSize(50);
    EXPECT_EQ(label.ShownSize(), 50);
}

TEST_F(TextTest, FittersFollowTheTextInTheSameFrame) {
    Object& box = Place(R"(<template><object name='Box' size='10 10'><Column padding='5'/>
        <SizeFitter width='true' height='true'/>
        <object name='Label' size='10 10'><Text size='20'/><SizeFitter width='true' height='true'/></object>
        </object></template>)");
    Text& label = *box.Find("Label")->Get<Text>();
    label.SetText("Some words");
    Layout::Rebuild(box);
    EXPECT_FLOAT_EQ(box.GetRect().Size().x, label.PreferredSize(0) + 10);
    EXPECT_NEAR(box.GetRect().Size().y, 34, 0.01f);
    label.SetText("Some more words");
    Frames(1);
    EXPECT_FLOAT_EQ(box.GetRect().Size().x, label.PreferredSize(0) + 10);
}

TEST_F(TextTest, CharactersHaveColoursOfTheirOwn) {
    Text& label = Label("text='a b&lt;b&gt;c&lt;/b&gt;'");
    label.SetColor({1, 1, 1, 0});
    ASSERT_EQ(label.Characters().size(), 4u);
    EXPECT_FALSE(label.Characters()[1].isVisible);
    label.SetCharacterColor(3, {1, 0, 0, 1});
    EXPECT_EQ(label.CharacterColors(3)[2], Color(1, 0, 0, 1));
    EXPECT_EQ(label.CharacterColors(2)[0].a, 0);
}
