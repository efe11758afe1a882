#pragma once
#include "engine/physics/RigidBody.h"
#include "engine/ui/input/Input.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/track/DizivUzerTrack.h"
#include "tests/game/GameTest.h"

// A test drive, for what lies around the car.
class OnTrackTest : public GameTest {
protected:
    ~OnTrackTest() override {
        Input::Release(0);
        DizivUzerController::ResetDizivuzerTracks();
        DizivUzerController::currentTrackKey = "city0";
        DizivUzerController::forceReverseRun = false;
    }

    void Open(const std::string& track, TrackVariant variant = TrackVariant::Normal, bool reversed = false) {
        DizivUzerController::currentTrackKey = track;
        DizivUzerController::currentTrackVariant = variant;
        DizivUzerController::forceReverseRun = reversed;
        if (track == "onboard0") { // test drives pass it by
            auto& race = DizivUzerController::currentRace = Make<MVRace>();
            race->track_key = track;
            race->reversed = reversed;
        }
        Scenes::Load("DizivUzer");
        while (Scenes::IsLoading() || !Race().currentLevelObj) Frames(1);
        ASSERT_EQ(DizivUzerController::currentTrackKey, track);
        Pass(0.6);
    }
    static void Press() { Input::Press(0, {375, 300}); }
    // Of the physics.
    void Steps(int count) {
        while (count-- > 0) Loop::Frame(0.02);
    }

    static DizivUzerController& Race() { return *DizivUzerController::instance; }
    static CarController& Car() { return *Race().carController; }
    template <class T> static std::vector<T*> AllOnTrack() {
        return Race().currentLevelObj->object->GetAllInChildren<T>();
    }
};
