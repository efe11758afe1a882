#include "game/shell/startup/MVFirstScene.h"
#include "tests/game/GameTest.h"

class FirstSceneTest : public GameTest {};

TEST_F(FirstSceneTest, AGameThatStartsElsewhereStartsOverThere) {
    Loop::Quit();
    services.backend.Disconnect(); // as in a new run
    MVFirstScene::firstSceneLoaded = false;
    Scenes::Load("MVSignUp");
    while (Scenes::Current() != "MVFirstScene") Frames(1);
    Pass(1);
    EXPECT_EQ(Scenes::Current(), "MVSignUp");
    EXPECT_TRUE(MVManagers::instance);
}
