#include "tests/gallery/Scenery.h"
#include "engine/core/Log.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/Properties.h"
#include "engine/render/screen/Screen.h"
#include "tests/EngineTest.h"
#include "tests/Pictures.h"
#include "tests/gallery/ShaderBoard.h"

// Draws whole pictures without a complaint in the log. PICTURES=DIR in the environment saves what is seen.
class SceneryTest : public EngineTest {
protected:
    SceneryTest() {
        Log::OnMessage().Add(&listener,
                             [this](const Log::Message& message) { problems += message.text + "\n"; });
    }
    ~SceneryTest() override { Properties::Global() = daylight; }

    void Look(const std::string& name) {
        Picture picture = Screen::Capture();
        SavePicture(name, picture);
        Frames(1);
        EXPECT_EQ(problems, "") << name;
    }

private:
    Properties daylight = Properties::Global();
    Entity listener;
    std::string problems;
};

TEST_F(SceneryTest, DayAndNight) {
    for (bool isNight : {false, true}) {
        std::string name = isNight ? "night" : "day";
        Object& scenery = BuildScenery(isNight);
        Frames(30);
        Look(name);
        auto& volume = scenery.Add<EffectVolume>();
        volume.vignette = {true, 0.85f};
        volume.depthOfField = {true, 0.4f, 14};
        Look(name + "_slow");
        scenery.DestroyNow();
    }
}

TEST_F(SceneryTest, Shaders) {
    BuildShaderBoard();
    Frames(1);
    Look("shaders");
}
