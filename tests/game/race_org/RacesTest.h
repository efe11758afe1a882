#pragma once
#include "engine/ui/input/Input.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/list/RaceTokenButton.h"
#include "game/race_org/screen/ShowRaceScreen.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/game/race/RaceDayTest.h"

// The list of races, as a player with one small car finds it.
class RacesTest : public RaceDayTest {
protected:
    using Page = ShowRaceScreen::RaceScreen;

    void OpenList() {
        MVMessage::canShowPlayerMessages = true;
        MVSceneloader::instance->ForceLoadScene(SCENES::MVRaces);
        Pass(2);
    }
    // In place of the backend's.
    void Show(std::vector<Ptr<MVRace>> races) {
        Backend().races->currentPlayerRaceList = std::move(races);
        List().ForceSetupCanvas();
        Pass(1);
    }
    // Open for two more hours, with rivals of 30, 31, 32 … seconds.
    static Ptr<MVRace> MakeRace(const std::string& id, int rivals = 3) {
        auto race = Make<MVRace>();
        race->SetGsID(id);
        race->name = "race_city_sprint";
        race->track_key = "city0";
        race->DT_raceStartTime = Backend().GetCurrentTime() - TimeSpan::FromHours(1);
        race->DT_raceEndTime = Backend().GetCurrentTime() + TimeSpan::FromHours(2);
        for (int i = 0; i < rivals; ++i) {
            auto rival = race->participants.emplace_back(Make<MVRace::Participant>());
            rival->player = Make<FriendPlayer>();
            rival->player->player_id = "rival" + std::to_string(i);
            rival->reward = Make<MVRace::ParticipantReward>();
            rival->fake = true;
            rival->time = 30 + float(i);
        }
        return race;
    }

    static MVRaceList& List() { return *MVRaceList::instance; }
    // None while the list is shown.
    static ShowRaceScreen* RaceScreen() {
        Object* screen = Object::FindAnywhere("RaceScreen");
        return screen ? screen->Get<ShowRaceScreen>() : nullptr;
    }
    static std::vector<RaceTokenButton*> Cards() {
        return List().object->GetAllInChildren<RaceTokenButton>();
    }
    // Their ids, with a blank behind each.
    static std::string ShownRaces() {
        std::string ids;
        for (auto* card : Cards()) ids += card->Race().gsID() + " ";
        return ids;
    }
    void Press(const RaceTokenButton& card) {
        card.Get<MVButton>()->OnAnimateUpCompleted.Raise();
        Pass(0.5);
    }
    // Its headline; empty when there is none.
    std::string CloseMessage() {
        Pass(1);
        std::string headline = Messages().empty() ? "" : Messages()[0].headline;
        MVMessage::instance->HideMessageBackBttn();
        Pass(1);
        return headline;
    }
    void Answer(size_t button) {
        Pass(1);
        MVMessage::instance->HideMessage(Messages().at(0).buttons.at(button).buttonAction);
    }
    void Hit(Key key) {
        Input::PressKey(key);
        Input::ReleaseKey(key);
        Pass(0.5);
    }
};
