#include "engine/scene/assets/Assets.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/widgets/Image.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "game/ui/loading/GenericLoading.h"
#include "game/ui/loading/LoadingBar.h"
#include "game/ui/loading/ShopLoader.h"
#include "tests/EngineTest.h"

class LoadingTest : public EngineTest {};

TEST_F(LoadingTest, TheBarShowsHowFarTheLoadIs) {
    Object& object = Place(R"(<template><object name="Bar" anchor="center" size="600 40">
        <LoadingBar _loadingBarImage="Fill" _waitingRT="Stripe"/><Mask/>
        <object name="Fill" anchor="stretch"/><object name="Stripe" active="false" anchor="left"/>
        </object></template>)");
    LoadingBar& bar = *object.Get<LoadingBar>();
    const std::pair<float, float> insets[] = {{0, 550}, {0.5f, 285}, {1, 20}, {1.5f, 20}};
    for (auto& [share, inset] : insets) {
        bar.SetLoadingPercent(share);
        EXPECT_EQ(object.Find("Fill")->GetRect().RightInset(), inset);
    }
    Clock::SetTimeScale(0);
    bar.SetWaiting(true);
    float furthest = 0;
    for (int frame = 0; frame < 600; ++frame) {
        Frames(1);
        furthest = std::max(furthest, object.Find("Stripe")->GetRect().AnchoredPosition().x);
    }
    EXPECT_GT(furthest, 600);
    EXPECT_LE(furthest, 620);
}

TEST_F(LoadingTest, TheOverlayIsGoneOnceItHasFadedOut) {
    Object& object = Place(R"(<template><object name="Busy" active="false" anchor="center">
        <GenericLoading _loadingObj="Sign" _loadingBackground="Busy"/><Image color="#00000000"/><object name="Sign"/>
        </object></template>)");
    GenericLoading& loading = *object.Get<GenericLoading>();
    loading.SetLoading(true);
    Pass(0.5);
    EXPECT_NEAR(object.Get<Image>()->GetColor().a, 0.4, 0.01);
    loading.SetLoading(false);
    loading.SetLoading(true);
    Pass(0.5);
    EXPECT_TRUE(object.IsActive());
    loading.SetLoading(false);
    Pass(0.5);
    EXPECT_FALSE(object.IsActive());
}

TEST_F(LoadingTest, TheShopsBagPulsesAsLongAsItLoads) {
    Object& object = Assets::Load<Template>("ui/shop_loader")->Instantiate();
    auto countPulses = [&](int frames) {
        int pulses = 0;
        for (bool wasHigh = false; frames-- > 0; Frames(1)) {
            bool isHigh = object.Find("Cover/Sign/Bag")->transform.LocalScale().y > 0.72f;
            pulses += !std::exchange(wasHigh, isHigh) && isHigh;
        }
        return pulses;
    };
    Clock::SetTimeScale(0);
    for (bool set : {true, false, true}) object.Get<ShopLoader>()->SetLoading(set);
    EXPECT_EQ(countPulses(170), 3) << "one a second";
    EXPECT_NEAR(object.Find("Cover")->Get<Image>()->GetColor().a, 0.4, 0.01);
    object.Get<ShopLoader>()->SetLoading(false);
    Pass(0.5);
    EXPECT_FALSE(object.Find("Cover")->IsActive());
    EXPECT_EQ(countPulses(170), 0);
}

TEST_F(LoadingTest, ACoverThatIsWantedAgainWhileItFadesStays) {
    for (std::string group : {R"(canvasGroup="Cover")", ""}) {
        Object& cover = Place(R"(<template><object name="Cover" anchor="center"><CanvasGroup/>
            <CustomLoadScreenLobby )" +
                              group + "/></object></template>");
        auto& screen = *cover.Get<CustomLoadScreen>();
        screen.OnLoadDone();
        Frames(3);
        EXPECT_TRUE(cover.IsActive());
        screen.OnStartLoad();
        for (int frame = 0; frame < 10; ++frame, Frames(1)) EXPECT_TRUE(cover.IsActive());
        EXPECT_EQ(cover.Get<CanvasGroup>()->Alpha(), 1);
        screen.OnLoadDone();
        Pass(0.2);
        EXPECT_FALSE(cover.IsActive());
    }
}

TEST_F(LoadingTest, ThePartsOfTheLobbysCoverMoveAsItAppears) {
    Object& cover = Place(R"(<template><object name="Cover" anchor="center">
        <CustomLoadScreenLobby buttonObj="Button" circleObj="Circle" delayedScaleObj="Late" moveRectsStart="From" moveRectsEnd="To"/>
        <object name="Button"/><object name="Circle"><Image/></object><object name="Late" scale="0 0 0"/>
        <object name="From"/><object name="To" at="30 70"/></object></template>)");
    auto place = [&](const char* name) { return cover.Find(name)->GetRect().AnchoredPosition(); };
    Clock::SetTimeScale(0.5f);
    cover.Get<CustomLoadScreen>()->OnStartLoad();
    Pass(1.4);
    EXPECT_EQ(place("From"), Vec2(30, 70));
    EXPECT_EQ(place("Button").y, 40);
    EXPECT_EQ(cover.Find("Circle")->Get<Image>()->GetColor().a, 0);
    EXPECT_EQ(cover.Find("Late")->transform.LocalScale().x, 0);
    Pass(0.4);
    EXPECT_EQ(cover.Find("Late")->transform.LocalScale().x, 1) << "slow motion does not hold it up";
    cover.Get<CustomLoadScreen>()->OnLoadDone();
    Pass(0.3);
    EXPECT_EQ(place("Button").y, -210);
}
