#pragma once
#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/backend/rules/Cars.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/game/PlayerTest.h"

// A player in the lobby, whose cars a test has the backend make.
class ShownCarTest : public PlayerTest {
protected:
    ShownCarTest() {
        SignIn();
        Backend().onboarding->SkipOnboarding({});
        Pass(1);
        Open(SCENES::MVLobby);
    }

    void Open(SCENES scene) {
        MVSceneloader::instance->ForceLoadScene(scene);
        ASSERT_TRUE(WaitUntil([] { return !MVSceneloader::instance->IsLoading(); }));
    }
    // Runs the check in the longest languages, on screens of all shapes.
    void OnAllScreens(const std::function<void(const std::string&)>& check) {
        using enum Language;
        for (auto [language, size] : {std::pair(RU, glm::ivec2(750, 1334)),
                                      {DE, {750, 1624}},
                                      {FR, {768, 1024}},
                                      {DE, {1280, 720}}}) {
            Window::OpenOffscreen(size);
            LocalizationManager::currentLanguage = language;
            LocalizationManager::instance->SetLanguage(false);
            Pass(0.5);
            std::string name = std::string(NameOf(language)) + std::to_string(size.y);
            SCOPED_TRACE(name);
            check(name);
        }
        Window::OpenOffscreen();
        LocalizationManager::currentLanguage = EN;
    }
    void Reload() {
        Backend().playerLoad->UpdateWithCars();
        Pass(1);
    }
    // The game doesn't know of it yet.
    Ptr<Car> Win(const std::string& type, const std::string& color = "D8342C") {
        Json made;
        services.backend.Change([&](Call& call) { made = Cars::Add(call, Cars::Make(call, type, color)); });
        Ptr<Car> car = Car::GetCarFromGSData(made);
        car->carData->xp = {};
        return car;
    }
    Json Stored() { return services.backend.world.ReadPlayer(Player().player_id); }

    static Object& Seen(const std::string& name) {
        Object* found = Object::FindAnywhere(name);
        if (!found) throw Error("there is no " + name + " on the screen");
        return *found;
    }
    static bool IsSeen(const std::string& name) { return Object::FindAnywhere(name); }
    static std::string Words(const std::string& name) {
        return PlainText(Seen(name).GetInChildren<Text>()->GetText());
    }
    static std::string Fact(const std::string& name) {
        return Seen(name).Find("Value")->Get<Text>()->GetText();
    }
    void Tap(const std::string& name, double wait = 0.5) {
        Input::Press(0, Vec2(Seen(name).transform.Position()));
        Frames(2);
        Input::Release(0);
        Pass(wait);
    }
    void Drag(Vec2 from, Vec2 to) {
        Input::Press(0, from);
        for (int step = 0; step <= 10; ++step) {
            Frames(1);
            Input::Move(0, Lerp(from, to, float(step) / 10));
        }
        Frames(1);
    }
};
