#pragma once
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/list/MVCarlist.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/widgets/MVInputfield.h"
#include "tests/game/PlayerTest.h"

// A player with four cars in the garage's scene.
class GarageScreenTest : public PlayerTest {
protected:
    GarageScreenTest() {
        SignIn();
        Backend().onboarding->SkipOnboarding({});
        WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
        Grant("cars 3");
    }

    void Grant(const std::string& what) {
        Switches::Run("grant " + what);
        Backend().playerLoad->UpdateWithCars();
        Pass(2);
    }
    void Open() {
        MVMessage::canShowPlayerMessages = true;
        MVSceneloader::instance->ForceLoadScene(SCENES::MVCarList);
        WaitUntil([] { return !MVSceneloader::instance->IsLoading(); });
        Pass(0.5);
    }
    // The car at that place of the list; answers its id.
    std::string OpenCar(size_t index) {
        std::string id = List().availableCars.at(index)->carData->gsID();
        List().ShowCar(id);
        Pass(1);
        return id;
    }

    static MVCarlist& List() { return *MVCarlist::instance; }
    static ShowACar& Stage() { return List().GetShowACar(); }
    static ViewCarStats& Profile() { return *Stage().carStats; }
    static bool IsShown(const std::string& name) { return Object::FindAnywhere(name); }
    const Json& Account() { return services.backend.world.ReadPlayer(Player().player_id); }
    const Json& KeptCar(const std::string& id) {
        for (const Json& car : Account()["cars"].Items())
            if (Car::GetCarFromGSData(car)->carData->gsID() == id) return car;
        throw Error("the backend has no such car");
    }

    void Press(const std::string& name) {
        Object& screen = Stage().object->IsActive() ? *Stage().object : Object::FindAnywhere("Pages")->Root();
        for (MVButton* button : screen.GetAllInChildren<MVButton>())
            if (button->object->name == name) {
                button->OnAnimateUpCompleted.Raise();
                return Pass(0.6);
            }
        throw Error("there is no button " + name);
    }
    // Two quick taps, after which a message may lie over the button.
    void TapTwice(const std::string& name) {
        Object& button = *Ref(Object::FindAnywhere(name));
        button.GetInParents<ScrollView>()->GlideTo(button);
        Pass(0.5);
        for (int tap = 0; tap < 2; ++tap) {
            Input::Press(0, Vec2(button.transform.Position()));
            Frames(2);
            Input::Release(0);
            Frames(2);
        }
        Pass(1);
    }
    // By a button of the message on screen, after typing into its field.
    void Answer(size_t button, const std::string& typed = "") {
        Pass(0.6);
        if (!typed.empty()) MVMessage::instance->inputField->GetInputField().SetText(typed);
        MVMessage::instance->HideMessage(Messages().at(0).buttons.at(button).buttonAction);
    }
    void Close() {
        Pass(0.6);
        MVMessage::instance->HideMessageBackBttn();
        Pass(0.6);
    }
};
