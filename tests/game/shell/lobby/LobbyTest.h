#pragma once
#include "engine/render/screen/Window.h"
#include "engine/ui/text/TextLabel.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/Pictures.h"
#include "tests/game/PlayerTest.h"

// A player with one car in the lobby.
class LobbyTest : public PlayerTest {
protected:
    LobbyTest() {
        SignIn();
        Backend().onboarding->SkipOnboarding({});
        WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
        MVSceneloader::showBeta = true; // as in a new run
        Open();
    }

    void Open() {
        MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
        WaitUntil([] { return !MVSceneloader::instance->IsLoading(); });
        Pass(0.5);
    }

    static MVLobby& Lobby() { return *MVLobby::instance; }
    static LobbyBackground& Road() { return *Object::FindAnywhere("World")->Get<LobbyBackground>(); }
    // By its path on the lobby's screen, shown or not.
    static Object& Part(const std::string& path) { return *Ref(Lobby().object->Find(path)); }
    // Empty while it is hidden.
    static std::string TextOf(const std::string& path) {
        auto* label = Part(path).GetInChildren<TextLabel>();
        return label ? label->GetText() : "";
    }

    // The player's cars are these from now on, as "car0", "car1" and so on.
    static void SetCars(const std::vector<std::string>& types, bool areFavourites = true) {
        MVCarHandler::playerCarlist.clear();
        for (int i = 0; auto& type : types) {
            auto data = Make<CarData>();
            data->SetGsID("car" + std::to_string(i++));
            data->UniqueCarKey = type;
            data->color = i % 2 ? "D9483B" : "2C79E6";
            if (areFavourites) data->favTime = i;
            MVCarHandler::playerCarlist.push_back(Make<Car>(data));
        }
        MVCarHandler::SetUpDictionary();
        MVCarHandler::SetFavoriteCars();
    }
};
