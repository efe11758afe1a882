#include "engine/files/Json.h"
#include "engine/splines/Spline.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "tests/game/race/driving/TrialTest.h"
#include <glm/geometric.hpp>

// They fail when a track has changed and "tools/ghosts all" was not run.
class BuiltInGhostsTest : public TrialTest {
protected:
    // The ghost's time, once it is seen to start where the car does and to keep to the road, or at least
    // within the walls when it pulls something that it shall lose.
    static float Check(const std::string& file, bool isTowing = false) {
        SCOPED_TRACE(file);
        auto ghost = LoadHelper::CastBytesToObject<Replay>(Assets::Read(file));
        EXPECT_EQ(ghost->playerID + " " + ghost->carID, "ghostPlayer ghostCar");
        EXPECT_LT(glm::length((ghost->positionList.at(0).V3() - Race().startPos) * Vec3(1, 0, 1)), 0.5f);
        const Spline& road = *Race().currentLevelObj->roadPath;
        float astray = 0;
        for (size_t i = 0; ghost->timeStampList.at(i) < ghost->endTime; ++i) {
            Vec3 place = ghost->positionList[i].V3();
            astray = std::max(astray, glm::distance(place, road.PositionAt(road.Project(place))));
        }
        EXPECT_LT(astray, isTowing ? 13 : 8.5f);
        EXPECT_EQ(ghost->specialEventTime.size() > 1, isTowing);
        return ghost->endTime;
    }
};

TEST_F(BuiltInGhostsTest, TheScriptedOnesTakeTheTimesThatTheyAreListedWith) {
    for (auto& race : {ScriptedRaces::MakeFirst(), ScriptedRaces::MakeSecond()}) {
        Trial trial(Trial::RaceOn(race->track_key), Starter);
        const MVRace::Participant& entrant = *race->participants.at(0);
        EXPECT_NEAR(Check(entrant.ghost_file_name), entrant.time, 0.1f);
    }
}

TEST_F(BuiltInGhostsTest, EveryRaceOfTheBackendHasItsTrackAndItsGhost) {
    Json plans = Json::Parse(Assets::Read("backend/races.json")).value();
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& plan : plans[kind].Items()) {
            auto race = Trial::RaceOn(plan["track"].Text().value(), int(plan["laps"].Int64().value()),
                                      plan["reversed"].Bool().value());
            race->special = plan["special"].Text().value_or("");
            Trial trial(race, Starter);
            EXPECT_EQ(DizivUzerController::currentTrackKey, race->track_key);
            bool isTowing = race->special == "trailer" || race->special == "caravan";
            float time = Check("genericGhosts/" + DizivUzerReplay::GenerateGhostName(), isTowing);
            EXPECT_NEAR(time / float(race->laps), 26.5f, 3);
        }
}
