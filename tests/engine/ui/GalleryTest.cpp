#include "engine/files/Json.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Text.h"
#include "tests/EngineTest.h"
#include "tests/ScreenCheck.h"
#include <fstream>

// Shows the pages of tests/gallery in every language and on two shapes of screen. PICTURES=DIR in the
// environment saves what is seen.
class GalleryTest : public EngineTest {
protected:
    ~GalleryTest() override { Window::OpenOffscreen(); }

    // Puts the game's texts where a page names them: {common.back}.
    static std::string Fill(const std::string& page, const std::string& language) {
        Json texts = *Json::Parse(Assets::Read("localization/" + language + "_localization.json"));
        std::string filled;
        for (size_t at = 0; at < page.size();) {
            size_t open = std::min(page.find('{', at), page.size()),
                   close = std::min(page.find('}', open), page.size());
            filled += page.substr(at, open - at);
            std::string key = page.substr(std::min(open + 1, page.size()), close - open - 1);
            at = close + 1;
            if (key.empty()) continue;
            size_t dot = key.find('.');
            std::string text = texts["Strings"][key.substr(0, dot)][key.substr(dot + 1)].Text().value();
            for (char c : text)
                filled += c == '<' ? "&lt;" : c == '&' ? "&amp;" : c == '"' ? "&quot;" : std::string(1, c);
        }
        return filled;
    }

    void Look(const Object& page, const std::string& name) {
        for (auto size : {glm::ivec2(750, 1334), glm::ivec2(1000, 1334)}) {
            Window::OpenOffscreen(size);
            Frames(1);
            EXPECT_EQ(FindCutTexts(page), "") << name << " " << size.x;
            if (const char* folder = std::getenv("PICTURES")) {
                Screen::DrawNextFrames(1);
                Frames(1);
                std::string file = std::string(folder) + "/" + name + "_" + std::to_string(size.x) + ".png";
                std::ofstream(file) << Screen::Capture().EncodePng();
            }
        }
    }
};

TEST_F(GalleryTest, NothingIsCutOffInAnyLanguage) {
    for (std::string page : {"rewards", "controls", "texts"})
        for (std::string language : {"en", "da", "de", "ru", "fr", "it", "pt", "es"}) {
            Object& shown = Place(Fill(Assets::Read("../tests/gallery/" + page + ".xml"), language));
            Look(shown, page + "_" + language);
            shown.DestroyNow();
        }
}

// Each easing as a line of dots over time, and a ball that is on its way.
TEST_F(GalleryTest, Easings) {
    Object& page = Place(Assets::Read("../tests/gallery/easings.xml"));
    Object& original = *page.Find("Easing");
    const char* names[] = {"linear", "quad in", "quad out", "quad in-out", "spring", "cubic in", "back in"};
    for (int i = 0; i < int(std::size(names)); ++i) {
        Object& row = original.Copy(&page);
        row.GetRect().SetAnchoredPosition({0, -250 - 150.0f * float(i)});
        row.SetActive(true);
        row.Find("Name")->Get<Text>()->SetText(names[i]);
        for (int k = 0; k <= 40; ++k) {
            float share = float(k) / 40;
            Object& dot = row.Find("Dot")->Copy(&row);
            dot.SetActive(true);
            dot.GetRect().SetAnchoredPosition({-260 + 520 * share, -40 + 80 * Eased(Ease(i), share)});
        }
        Tweens::MoveAnchoredX(*row.Find("Ball"), 260, 1).With(Ease(i)).BackAndForth();
    }
    Pass(0.4);
    Look(page, "easings");
}
