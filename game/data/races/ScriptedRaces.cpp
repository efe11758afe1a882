#include "game/data/races/ScriptedRaces.h"
#include "engine/core/math/Random.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"

static constexpr float SecondGhostTime = 25.51f; // in seconds

namespace {
struct Ghost {
    const char *name, *carId, *carType, *color, *recording;
    std::vector<std::string> accessories;
    int topSpeed;
    float acceleration, handling, time;
};
}

static Ptr<CarData> MakeGhostCar(const Ghost& ghost) {
    auto car = Make<CarData>();
    car->SetGsID(ghost.carId);
    car->UniqueCarKey = ghost.carType;
    car->color = ghost.color;
    car->accessories = ghost.accessories;
    car->MaxSpeed = ghost.topSpeed;
    car->Acceleration = ghost.acceleration;
    car->SetHandling(ghost.handling);
    car->upgrade_2->current_level = 2;
    return car;
}

static Ptr<MVRace::Participant> MakeEntrant(const std::string& playerId, const std::string& name,
                                            Ptr<CarData> car, float time) {
    auto entrant = Make<MVRace::Participant>();
    entrant->player_id = playerId;
    entrant->player = Make<FriendPlayer>();
    entrant->player->player_id = playerId;
    entrant->player->displayName = name;
    entrant->car_id = car->gsID();
    entrant->car = std::move(car);
    entrant->time = time;
    entrant->reward = Make<MVRace::ParticipantReward>();
    entrant->reward->toolbox_id = 0;
    return entrant;
}

static Ptr<MVRace> MakeRace(const char* id, const char* track, const Ghost& ghost) {
    auto race = Make<MVRace>();
    race->SetGsID(id);
    race->name = "onboarding_race1";
    race->track_key = track;
    race->isOnboarding = true;
    auto entrant = MakeEntrant("ghostPlayer", ghost.name, MakeGhostCar(ghost), ghost.time);
    entrant->ghost_file_name = ghost.recording;
    race->participants.push_back(entrant);
    return race;
}

Ptr<MVRace> ScriptedRaces::MakeFirst() {
    auto race = MakeRace(FirstId, "onboard0",
                         {.name = "Gert Gear",
                          .carId = "gertgearcar",
                          .carType = "overland",
                          .color = "69CCED",
                          .recording = "onboardingGhost1.json",
                          .accessories = {"exhaust07_R", "spoiler03"},
                          .topSpeed = 212,
                          .acceleration = 70,
                          .handling = 60,
                          .time = 27.41f});
    race->skipShowTimes = true;
    return race;
}

Ptr<MVRace> ScriptedRaces::MakeSecond() {
    return MakeRace(
        SecondId, "city0",
        {.name = "Camilla Crank",
         .carId = "camillacrankcar",
         .carType = "shilver",
         .color = "6d3b7d",
         .recording = "onboardingGhost2.json",
         .accessories = {"exhaust07_R", "rim01", "sticker_flames_green", "air_intake05", "spoiler03"},
         .topSpeed = 306,
         .acceleration = 159,
         .handling = 160,
         .time = SecondGhostTime});
}

void ScriptedRaces::CreateFakeUsers(MVRace& race) {
    SeededRandom chance(0);
    for (int i = 0; i < 4; ++i) {
        float time = float(i) * 1.5f + SecondGhostTime + float(chance.Next(1000)) / 1000;
        auto entrant = MakeEntrant("participant" + std::to_string(i), MVOnboarding::CreateFakeName(i),
                                   MVOnboarding::CreateFakeCar(i, nullptr), time);
        entrant->fake = true;
        race.participants.push_back(entrant);
    }
}
