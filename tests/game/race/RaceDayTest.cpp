#include "tests/game/race/RaceDayTest.h"
#include "engine/files/Guid.h"
#include "engine/ui/text/Text.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tools/racer/Habits.h"

RaceDayTest::RaceDayTest() {
    listener.MakePersistent();
    Log::OnMessage().Add(&listener, [this](const Log::Message& message) {
        if (message.level == Log::Level::Exception) failures += message.text + "\n" + message.stack;
    });
    MVRaceList::localTimes = nullptr;
    MVCarHandler::playerCarlist.clear();
    SignIn();
    Backend().onboarding->SkipOnboarding({});
    EXPECT_TRUE(WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && OwnCar(); }));
}

RaceDayTest::~RaceDayTest() {
    EXPECT_EQ(failures, "");
    Race::ResetDizivuzerTracks();
}

Ptr<Car> RaceDayTest::OwnCar() { return MVOnboarding::GetOnboardingCar(); }

Ptr<MVRace> RaceDayTest::ListedRace() {
    bool hasCome = false;
    Backend().races->Racelist_Get([&] { hasCome = true; }, {}, true);
    EXPECT_TRUE(WaitUntil([&] { return hasCome; }));
    for (auto& race : Backend().races->currentPlayerRaceList)
        if (race->name == "race_city_sprint") return race;
    return nullptr;
}

Ptr<MVRace> RaceDayTest::QuickRace() {
    Ptr<MVRace> found;
    Backend().races->QuickRace_Get(OwnCar()->carData->gsID(), Guid(),
                                   [&](const Ptr<MVRace>& race, auto&, auto&) { found = race; }, {});
    EXPECT_TRUE(WaitUntil([&] { return bool(found); }));
    return found;
}

void RaceDayTest::Enter(const Ptr<MVRace>& race, Race::RaceType type) {
    thumb.reset();
    WaitUntil([] { return !MVSceneloader::instance->IsLoading(); });
    Race::currentRace = race;
    Race::currentCar = OwnCar();
    Race::currentRaceType = type;
    if (type == Race::RaceType::NORMAL && !race->isOnboarding)
        Backend().races->RaceList_StartParticipate(race->gsID(), OwnCar()->carData->gsID());
    Ref<Race> former = Race::instance;
    MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::DizivUzer);
    WaitUntil([&] { return Race::instance && !former; });
}

bool RaceDayTest::IsAtStart() {
    return Race::instance && !MVSceneloader::instance->IsLoading() && !Hud().loadingObj->IsActive();
}

bool RaceDayTest::IsInLobby() {
    return Scenes::Current() == "MVLobby" && !MVSceneloader::instance->IsLoading();
}

bool RaceDayTest::HasLeftRace() {
    return IsInLobby() || (Scenes::Current() == "MVRaces" && !MVSceneloader::instance->IsLoading());
}

bool RaceDayTest::PlayUntil(const Moment& moment) {
    constexpr int Patience = 150 * 60, Reading = 2 * 60; // frames
    for (int frame = 0, read = 0; !moment(); ++frame) {
        if (frame == Patience) return false;
        if (!IsAtStart() || HasFinished())
            thumb.reset();
        else
            (thumb ? *thumb : thumb.emplace(Habits::Skilled())).Move();
        if (HasFinished() && ++read % Reading == 0) Hud().Bttn_Back();
        Frames(1);
    }
    return true;
}

std::string RaceDayTest::TextsOf(const char* name) {
    std::string texts;
    if (Object* object = Object::FindAnywhere(name))
        for (auto* text : object->GetAllInChildren<Text>()) texts += text->GetText() + "|";
    return texts;
}
