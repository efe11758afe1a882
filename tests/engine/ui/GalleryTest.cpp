#include "engine/animation/Animator.h"
#include "engine/audio/AudioClip.h"
#include "engine/files/Json.h"
#include "engine/render/Camera.h"
#include "engine/render/rig/Director.h"
#include "engine/render/rig/TargetGroup.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/TextureImage.h"
#include "tests/EngineTest.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/gallery/Scenery.h"

// Shows pages of tests/gallery on two shapes of screen, those with the game's texts in every language.
// PICTURES=DIR in the environment saves what is seen.
class GalleryTest : public EngineTest {
protected:
    // Puts the game's texts where a page names them: {settings.cancel}.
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
            SavePicture(name + "_" + std::to_string(size.x));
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

static void AddClipMoments(Object& page) {
    for (float share : {0.0f, 0.15f, 0.3f, 0.45f, 0.6f, 0.8f}) {
        Object& box = page.Find("Clips/Toolbox")->Copy(page.Find("Clips"));
        box.SetActive(true);
        box.Get<Animator>()->Play("jump", share);
    }
}

// A bar for every 0.02 s, as high as the sound is loud.
static void AddLoudness(Object& row, const Samples& samples) {
    constexpr size_t bars = 88, step = 640;
    for (size_t i = 0; i < bars; ++i) {
        int loudest = 0;
        for (size_t k = i * step; k < std::min((i + 1) * step, samples.data.size()); ++k)
            loudest = std::max(loudest, std::abs(int(samples.data[k])));
        Object& bar = row.Find("Bar")->Copy(&row);
        bar.SetActive(true);
        bar.GetRect().SetAnchoredPosition({205 + 5 * float(i), 0});
        bar.GetRect().SetHeight(2 + 40 * std::sqrt(float(loudest) / 32768));
    }
}

static void AddSounds(Object& page) {
    float y = -6;
    for (std::string name : {"shared#Pop", "shared#Reward", "shared#CarScrap", "race#CountDownGo",
                             "race#DriftAsphalt", "race#ImpactMetal", "engines#diesel-800",
                             "engines#sport-3500", "shared#LevelUpLoop", "ambience#Country"}) {
        Object& row = page.Find("Sounds/Sound")->Copy(page.Find("Sounds"));
        row.SetActive(true);
        row.GetRect().SetAnchoredPosition({0, y -= 43});
        row.Find("Name")->Get<Text>()->SetText(name.substr(name.find('#') + 1));
        AddLoudness(row, Assets::Load<AudioClip>("sounds/" + name)->GetScore().Play());
    }
}

// A clip moment by moment, a camera on its way to another view, and how loud sounds are over time.
TEST_F(GalleryTest, MotionAndSound) {
    Object& page = Place(Assets::Read("../tests/gallery/motion.xml"));
    AddClipMoments(page);
    Object& scenery = BuildScenery(false);
    Object& eye = *scenery.Find("Camera");
    Camera& camera = *eye.Get<Camera>();
    eye.Add<Director>().blendTime = 1;
    auto& cars = eye.Add<TargetGroup>();
    for (Object* car : scenery.Children())
        if (car->name == "Car") cars.targets.push_back({car, 1, 2});
    auto addView = [&](const Vec3& place) -> VirtualCamera& {
        Object& view = Object::Create("View", &scenery);
        view.transform.SetPosition(place);
        return view.Add<VirtualCamera>();
    };
    addView({5, 1, 8}).lookAt = scenery.Find("Car");
    Frames(1);
    addView({12, 12, 6}).group = &cars;
    camera.target = AssetPtr<RenderTexture>(
        std::make_shared<RenderTexture>(RenderTexture::Settings{.width = 444, .height = 388}));
    for (int i = 0; i < 6; ++i) {
        camera.Render();
        Object& view = page.Find("Cameras/View")->Copy(page.Find("Cameras"));
        view.SetActive(true);
        view.Find("Picture")->Get<TextureImage>()->SetTexture(
            static_cast<RenderTexture&>(*camera.target).Still());
        Pass(0.22);
    }
    scenery.DestroyNow();

    AddSounds(page);
    Frames(1);
    Look(page, "motion");
}
