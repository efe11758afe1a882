#include "engine/render/gpu/Properties.h"
#include "engine/render/light/Light.h"
#include "engine/scene/assets/SceneFile.h"
#include "game/race/SpecialRaceBase.h"
#include "game/track/TrackColors.h"
#include "game/visuals/lights/LightGlow.h"
#include "tests/game/track/OnTrackTest.h"

namespace {

struct VariantListener : Component, ITrackVariantChanged {
    void OnTrackVariantChanged() override { heard.push_back(Track::currentTrackVariant); }
    std::vector<TrackVariant> heard;
};
REGISTER_COMPONENT(VariantListener);

}

using enum TrackVariant;
using TrackTest = OnTrackTest;

TEST_F(TrackTest, VariantsFallBackToTheUsualOneAndOnlyChangesAreTold) {
    AssetPtr<Track> track(SceneFile::ReadAssets(R"(<Track>
        <defaultTrackVariant trackAdressablePath="tracks/city0" trackVariantBackground="tracks/line"/>
        <trackVariants trackVariant="Night" trackAdressablePath="tracks/city0_night" trackVariantBackground="tracks/ramp"/>
        <trackVariants trackVariant="Rain" trackAdressablePath="tracks/onboard0"/></Track>)",
                                                "test")[0]
                              .second);
    auto& listener = Object::Create("listener").Add<VariantListener>();
    auto& usual = track->defaultTrackVariant;
    EXPECT_TRUE(track->HasTrackVariant(Normal) && track->HasTrackVariant(Rain) &&
                !track->HasTrackVariant(Fog));
    EXPECT_EQ(&track->GetTrackAdressablePath(Fog), &usual.trackAdressablePath);
    EXPECT_EQ(&track->GetTrackAdressablePath(Rain), &track->trackVariants[1].trackAdressablePath);

    for (TrackVariant withoutBackground : {Snow, Rain}) {
        EXPECT_EQ(&track->GetTrackBackground(Night), &track->trackVariants[0].trackVariantBackground);
        Track::SetCurrentTrackVariant(Night);
        EXPECT_EQ(&track->GetTrackBackground(withoutBackground), &usual.trackVariantBackground);
    }
    EXPECT_EQ(listener.heard, (std::vector{Night, Normal, Night, Normal}));

    auto colors = Assets::Load<TrackColors>("tracks/colors");
    EXPECT_EQ(colors->GetWeatherThemeColor(Night).weather, Night);
    EXPECT_EQ(colors->GetWeatherThemeColor(Rain).weather, Normal);
}

TEST_F(TrackTest, EveryTrackHasItsModelsAndPictures) {
    for (const std::string& name : Assets::Names("tracks/tracks")) {
        auto track = Assets::Load<Track>(name);
        EXPECT_FALSE(track->defaultTrackVariant.trackAdressablePath.IsEmpty())
            << name << " is missing defaultTrack";
        EXPECT_TRUE(track->HasTrackVariant(Night)) << name;
        EXPECT_TRUE(track->trackLogo && track->trackIcon && track->trackOutline) << name;
    }
}

TEST_F(TrackTest, NightColoursTheWorldAndLightsItsLampsOnlyWhileItLasts) {
    Color day = Properties::Global().GetColor("_ShadowColor");
    Open("city0", Night);
    EXPECT_LT(Properties::Global().GetColor("_ShadowColor").r, day.r / 2);
    EXPECT_TRUE(Object::FindAnywhere("NightLight"));
    Track::SetCurrentTrackVariant(Normal);
    EXPECT_FALSE(Object::FindAnywhere("NightLight"));
    Track::SetCurrentTrackVariant(Night);
    EXPECT_TRUE(Object::FindAnywhere("NightLight"));

    Scenes::Load("MVPleaseUpdate");
    Pass(0.5);
    EXPECT_EQ(Properties::Global().GetColor("_ShadowColor"), day);
}

TEST_F(TrackTest, SearchlightsShineOnThePassingCarAtNightAlone) {
    for (TrackVariant variant : {Normal, Night}) {
        Open("sport0", variant);
        Press();
        bool hasShone = false;
        for (int frame = 0; frame < 12 * 60 && !hasShone; ++frame, Frames(1))
            for (auto* beam : AllOnTrack<LightGlow>())
                hasShone |= beam->object->name == "Beam" && beam->Status() == LightGlow::LightStatus::On &&
                            beam->object->GetInChildren<Light>()->intensity > 0;
        EXPECT_EQ(hasShone, variant == Night);
    }
}

TEST_F(TrackTest, ASpecialRaceTakesSceneryAwayForGood) {
    Open("city0");
    Object& scenery = Place(R"(<template><object name="scenery">
        <DisableOnSpecialVariant _disabledTrackSpecials="trailer monster" _disableObject="arch"/>
        <DisableOnSpecialVariant _disabledTrackSpecials="Monster" _disableObject="tree"/>
        <object name="arch"/><object name="tree"/></object></template>)");
    Frames(1);
    EXPECT_TRUE(scenery.Find("arch")->IsActive());
    auto& special = Race().currentLevelObj->currentExtraRace;
    special = &Object::Create("MonsterRace").Add<SpecialRaceBase>();
    Track::SetCurrentTrackVariant(Night);
    special = nullptr;
    Track::SetCurrentTrackVariant(Normal);
    EXPECT_FALSE(scenery.Find("arch")->IsActive());
    EXPECT_TRUE(scenery.Find("tree")->IsActive());
}
