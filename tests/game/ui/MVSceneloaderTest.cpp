#include "game/ui/loading/MVSceneloader.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/race/DizivUzerController.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "tests/game/GameTest.h"

class MVSceneloaderTest : public GameTest {
protected:
    MVSceneloaderTest() {
        loader.onSceneLoaded.Add([this](SCENES scene) {
            ++loaded;
            EXPECT_EQ(scene, SCENES::MVSignUp);
            EXPECT_EQ(CoverAlpha(), 1);
        });
    }

    static float CoverAlpha() {
        Object* cover = Object::FindAnywhere("Cover");
        return cover ? cover->Get<CanvasGroup>()->Alpha() : 0;
    }
    void WaitUntilLoaded() {
        while (loader.IsLoading()) Frames(1);
    }

    MVSceneloader& loader = *MVSceneloader::instance;
    int loaded = 0;
};

TEST_F(MVSceneloaderTest, ASceneIsLoadedBehindACover) {
    loader.LoadScene(SCENES::MVSignUp);
    loader.LoadScene(SCENES::MVSignUp); // refused
    EXPECT_EQ(services.analytics.screen, "");
    EXPECT_EQ(services.crashReports.metadata["screen"], "MVSignUp");
    WaitUntilLoaded();
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(CoverAlpha(), 0);
    EXPECT_EQ(MVSceneloader::GetSceneAmounts(SCENES::MVSignUp), 1);
    EXPECT_TRUE(Object::FindAnywhere("LobbyMusic")->Get<AudioSource>()->IsPlaying());
}

TEST_F(MVSceneloaderTest, AMissingSceneLeavesNoCoveredScreen) {
    ExpectError("MVCreateUser");
    loader.onSceneLoaded.RemoveAll();
    loader.ForceLoadSceneDisableBack(SCENES::MVCreateUser, false);
    WaitUntilLoaded();
    EXPECT_EQ(Scenes::Current(), "MVSignUp");
    EXPECT_EQ(CoverAlpha(), 0);
}

TEST_F(MVSceneloaderTest, ASceneMayStayCoveredUntilItIsReady) {
    loader.ForceLoadSceneDisableBack(SCENES::MVSignUp, false);
    WaitUntilLoaded();
    Pass(1);
    EXPECT_EQ(CoverAlpha(), 1);
    loader.MoveGraphics();
    Pass(0.2);
    EXPECT_EQ(CoverAlpha(), 0);
}

TEST_F(MVSceneloaderTest, ACoverFadesToItsEndThoughTheNewSceneIsReadyBefore) {
    Object& own = Place(R"(<template><object name="Own" anchor="center"><CanvasGroup/>
        <CustomLoadScreen canvasGroup="Own"/></object></template>)");
    loader.onSceneLoaded.RemoveAll();
    loader.onSceneLoaded.Add([this](SCENES) { loader.MoveGraphics(); });
    loader.LoadScene(SCENES::MVSignUp, true, own.Get<CustomLoadScreen>());
    float last = 1;
    for (Ref<Object> cover = &own; cover; Frames(1)) last = cover->Get<CanvasGroup>()->Alpha();
    EXPECT_LT(last, 0.2f);
}

TEST_F(MVSceneloaderTest, ACoverOfItsOwnMayVanishAtAnyTime) {
    for (double moment : {0.0, 0.05, 0.15, 0.3}) {
        Object& own =
            Place(R"(<template><object name="Own" anchor="center"><CustomLoadScreen/></object></template>)");
        loader.onSceneLoaded.RemoveAll();
        loader.LoadScene(SCENES::MVSignUp, true, own.Get<CustomLoadScreen>());
        Ref<Object> cover = &own;
        Pass(moment);
        if (cover) cover->Destroy();
        Pass(2);
        EXPECT_FALSE(loader.IsLoading()) << moment;
        EXPECT_EQ(Object::FindAnywhere("Cover"), nullptr);
    }
}

TEST_F(MVSceneloaderTest, TheScreenCanBeCoveredWithoutANewScene) {
    bool wasCovered = false;
    loader.ShowSceneLoad([&] { wasCovered = CoverAlpha() == 1; }, false, 0.5f);
    WaitUntilLoaded();
    EXPECT_TRUE(wasCovered);
    EXPECT_EQ(CoverAlpha(), 0);
    EXPECT_EQ(loaded, 0);
}

TEST_F(MVSceneloaderTest, ALoadThatOvertakesAnotherEndsItsCover) {
    auto makeCover = [this] {
        const char* text =
            R"(<template><object name="Own" anchor="center"><CustomLoadScreen/></object></template>)";
        return Place(text).Get<CustomLoadScreen>();
    };
    loader.onSceneLoaded.RemoveAll();
    for (bool isSecondPlain : {true, false}) {
        loader.ForceLoadSceneDisableBack(SCENES::MVSignUp, false, makeCover());
        WaitUntilLoaded();
        loader.ForceLoadSceneDisableBack(SCENES::MVSignUp, true, isSecondPlain ? nullptr : makeCover());
        Pass(2);
        EXPECT_FALSE(Object::FindAnywhere("Own") || Object::FindAnywhere("Cover")) << isSecondPlain;
    }
}
