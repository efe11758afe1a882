#include "engine/ui/text/Text.h"
#include "game/data/Car.h"
#include "game/data/MVCarHandler.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/ui/MVXPHandler.h"
#include "game/ui/pages/SwipeController.h"
#include "tests/game/PlayerTest.h"

namespace {

class LobbyTest : public PlayerTest {
protected:
    LobbyTest() {
        SignIn();
        Scenes::Load("MVLobby");
        WaitUntil([] { return !MVCarHandler::playerCarlist.empty(); });
        Pass(1);
    }

    LobbyBackground& Road() { return *MVLobby::instance->object->Get<LobbyBackground>(); }
    // So many favourite cars, "car0" being the first one.
    void ShowFavourites(int count, const std::string& lastType = "pebble") {
        MVCarHandler::playerCarlist.clear();
        for (int i = 0; i < count; ++i) {
            auto data = Make<CarData>();
            data->SetGsID("car" + std::to_string(i));
            data->UniqueCarKey = i == count - 1 ? lastType : "pebble";
            data->favTime = i + 1;
            MVCarHandler::playerCarlist.push_back(Make<Car>(data));
        }
        MVCarHandler::SetUpDictionary();
        MVCarHandler::SetFavoriteCars();
        MVLobby::instance->SetFavCar();
        Pass(1);
    }
    std::string Swipe(SwipeDirection direction) {
        Road().swipeController->onSwipe.Raise(direction);
        Pass(2);
        return Road().CurrentCarID();
    }
};

TEST_F(LobbyTest, SwipesLeadAroundTheFirstTenFavourites) {
    ShowFavourites(12);
    EXPECT_EQ(Road().CurrentCarID(), "car0");
    EXPECT_EQ(Swipe(SwipeDirection::LEFT), "car9");
    MVLobby::instance->SetFavCar(); // it stays with the car that was shown last
    Pass(1);
    EXPECT_EQ(Road().CurrentCarID(), "car9");
    EXPECT_EQ(Swipe(SwipeDirection::RIGHT), "car0");
    ShowFavourites(1);
    EXPECT_EQ(Swipe(SwipeDirection::RIGHT), "car0");
}

TEST_F(LobbyTest, XPGainsAreShownOneAfterTheOther) {
    MVXPHandler::EnqueXP(10, "first");
    MVXPHandler::EnqueXP(20, "second");
    auto shows = [](const char* title) {
        Object* label = Object::FindAnywhere("XPText");
        return label && label->Get<TextLabel>()->GetText().find(title) != std::string::npos;
    };
    EXPECT_TRUE(WaitUntil([=] { return shows("first"); }, 3));
    EXPECT_TRUE(WaitUntil([=] { return shows("second"); }, 4));
    EXPECT_TRUE(WaitUntil([] { return !Object::FindAnywhere("XPText"); }, 4));
}

}
