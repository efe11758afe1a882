#include "engine/ui/widgets/Image.h"
#include "game/ui/loading/GenericLoading.h"
#include "game/ui/loading/LoadingBar.h"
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
