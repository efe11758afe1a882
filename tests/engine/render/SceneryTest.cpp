#include "tests/gallery/Scenery.h"
#include "engine/render/Effects.h"
#include "engine/render/Screen.h"
#include "tests/EngineTest.h"
#include "tests/gallery/ShaderBoard.h"
#include <fstream>

// PICTURES=DIR in the environment saves what is seen.
class SceneryTest : public EngineTest {
protected:
    static void Look(const std::string& name) {
        const char* folder = std::getenv("PICTURES");
        if (folder) std::ofstream(std::string(folder) + "/" + name + ".png") << Screen::Capture().EncodePng();
    }
};

TEST_F(SceneryTest, DayAndNight) {
    for (bool isNight : {false, true}) {
        Object& scenery = BuildScenery(isNight);
        Frames(30);
        Look(isNight ? "night" : "day");
        auto& volume = scenery.Add<EffectVolume>();
        volume.vignette = {true, 0.85f};
        volume.depthOfField = {true, 0.4f, 14};
        Look(isNight ? "night_slow" : "day_slow");
        volume.Destroy();
        scenery.DestroyNow();
    }
}

TEST_F(SceneryTest, Shaders) {
    BuildShaderBoard();
    Frames(1);
    Look("shaders");
}
