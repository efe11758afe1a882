#include "engine/files/Files.h"
#include "engine/files/Records.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/race_org/LocalTimes.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/shell/news/PlayerMemory.h"
#include "tests/game/HubTest.h"

class RaceRecordTest : public HubTest {
protected:
    RaceRecordTest() {
        MVManagers::MyPlayer()->player_id = "me";
        MVRaceList::localTimes = nullptr;
        MVOnboarding::shouldOnboardPlayer = false;
        MVOnboarding::onboardingRace_collected = true;
    }

    static MVRace RaceOf(int entrants, int myPlace) {
        MVRace race;
        for (int i = 0; i < entrants; ++i) {
            race.participants.push_back(Make<MVRace::Participant>());
            race.participants.back()->player_id = i == myPlace ? "me" : "other";
            race.participants.back()->time = 30 + float(i);
        }
        return race;
    }
};

TEST_F(RaceRecordTest, MissingKeysHaveTheirDefaults) {
    auto race = Records::FromJson<MVRace>(*Json::Parse(
        R"({"_id": {"$oid": "r"}, "end_time": 86400000, "track_variant": 2, "excl_secon_tags": ["SPORT"],
            "participants": [{"time": 30, "timeMultiplier": 1.5}, {"time": 30, "timeMultiplier": 0}]})"));
    ASSERT_TRUE(race);
    race->SetRaceData();
    EXPECT_EQ(race->gsID(), "r");
    EXPECT_EQ(race->track_key, "offroad2");
    EXPECT_EQ(race->laps, 1);
    EXPECT_EQ(race->min_build_version, -1);
    EXPECT_TRUE(race->canBuyRequiredCar);
    EXPECT_EQ(race->track_variant, TrackVariant::Snow);
    EXPECT_EQ(race->DT_raceEndTime, DateTime::Of(1970, 1, 2));
    EXPECT_EQ(race->excl_secon_tags.size(), 1u);
    EXPECT_EQ(race->participants[0]->GetRaceTime(), 20);
    EXPECT_EQ(race->participants[1]->GetRaceTime(), 30);
}

TEST_F(RaceRecordTest, ThePlaceTellsHowTheDivisionPointsWillChange) {
    struct {
        int entrants;
        std::vector<int> changes;
    } cases[] = {{6, {2, 2, 1, 0, -1, -2}}, {10, {2, 2, 2, 1, 1, 0, 0, -1, -1, -2}}, {1, {2}}};
    for (auto& [entrants, changes] : cases)
        for (int place = 0; place < entrants; ++place)
            EXPECT_EQ(RaceOf(entrants, place).EstimatedRankChanges(), changes[size_t(place)])
                << entrants << place;
    EXPECT_EQ(RaceOf(6, -1).EstimatedRankChanges(), 0);
    MVRace race = RaceOf(6, 0);
    race.participants[0]->disqualified = true;
    EXPECT_EQ(race.EstimatedRankChanges(), -1);
    EXPECT_FALSE(race.HasCompletedRace());
}

TEST_F(RaceRecordTest, ALocalRunIsRankedAndRewarded) {
    MVRace race = RaceOf(6, 5);
    race.AddSinglePlayerParticipant(36, nullptr);
    EXPECT_EQ(race.participants[5]->time, 35);
    race.AddSinglePlayerParticipant(30.5f, nullptr);
    EXPECT_EQ(race.MyRank(), 1);
    EXPECT_EQ(race.participants[1]->times_participated, 2);
    EXPECT_EQ(race.MyToolboxID(), 1);
    race.AddSinglePlayerParticipant(20, nullptr);
    EXPECT_EQ(race.MyToolboxID(), 2);

    MVRace joined = RaceOf(4, -1);
    joined.AddSinglePlayerParticipant(20, AddCar("car", "pebble"));
    EXPECT_EQ(joined.participants.size(), 5u);
    EXPECT_TRUE(joined.participants[0]->isMe);
    EXPECT_EQ(joined.participants[0]->car_id, "car");
    EXPECT_EQ(joined.MyToolboxID(), 0);
}

TEST_F(RaceRecordTest, RequirementsAreReadableTexts) {
    MVRace race;
    EXPECT_EQ(race.GetRequirementText(), "");
    EXPECT_EQ(race.GetMissingRequirementText(), "");
    race.unikey = race.excl_unikey = {"pebble", "sprocket"};
    std::string first = Hub().mvUnicarManager->GetUnicarByKey("pebble")->GetName();
    std::string second = Hub().mvUnicarManager->GetUnicarByKey("sprocket")->GetName();
    EXPECT_EQ(race.GetRequirementText(), " " + first + " </b>or<b> " + second);
    EXPECT_EQ(race.GetMissingRequirementText(), "any car but <b>" + first + " </b>or<b> " + second + "</b>");
    race.track_key = "city0";
    EXPECT_EQ(race.GetRaceName(), "Harbour Town");
    race.special = "Flash";
    EXPECT_EQ(race.GetRaceName(), "Flash Race");
}

TEST_F(RaceRecordTest, AMadeUpOpponentStaysTheSame) {
    MVRace::Participant entrant;
    entrant.fake = true;
    entrant.player = Make<FriendPlayer>();
    entrant.player->player_id = "participant1";
    auto car = entrant.GetCar();
    EXPECT_EQ(entrant.GetCar(), car);
    auto again = entrant;
    EXPECT_EQ(again.GetCar()->UniqueCarKey, car->UniqueCarKey);
    EXPECT_EQ(MVOnboarding::CreateFakeName(2), "Tom Tire");
    EXPECT_EQ(MVOnboarding::CreateFakeName(3000000000), MVOnboarding::CreateFakeName(3000000000));
}

TEST_F(RaceRecordTest, BestTimesAreKeptForTheRacesThatAreListed) {
    MVRaceList::AddLocalTime("race", "car", 31.2f);
    MVRaceList::AddLocalTime("race", "car", 30.5f);
    MVRaceList::AddLocalTime("race", "car", 33);
    MVRaceList::AddLocalTime("race", "faster", 29.9f);
    MVRaceList::AddLocalTime("over", "car", 20);
    MVRaceList::AddLocalTime("onboardingRace2", "car", 25);

    MVRaceList::MatchLocalTimes(); // nothing is listed yet
    EXPECT_EQ(MVRaceList::localTimes->localTimes.size(), 3u);
    for (const char* id : {"onboardingRace2", "race"}) {
        auto listed = Make<MVRace>();
        listed->SetGsID(id);
        MVManagers::Backend().races->currentPlayerRaceList.push_back(listed);
    }
    MVRaceList::localTimes = nullptr;
    MVRaceList::MatchLocalTimes();
    ASSERT_TRUE(MVRaceList::localTimes);
    auto& kept = MVRaceList::localTimes->localTimes;
    ASSERT_EQ(kept.size(), 1u);
    ASSERT_EQ(kept[0].raceTimes.size(), 2u);
    EXPECT_EQ(kept[0].raceTimes[0].carID, "faster");
    EXPECT_EQ(kept[0].raceTimes[1].raceTime, 30.5f);
}

TEST_F(RaceRecordTest, EachPlayerOfTheDeviceKeepsOwnBestTimes) {
    auto& races = MVManagers::Backend().races->currentPlayerRaceList;
    auto play = [&](const char* player, const char* race) {
        PlayerMemory::ForgetStatics();
        MVManagers::MyPlayer()->player_id = player;
        races = {Make<MVRace>()};
        races[0]->SetGsID(race);
        MVRaceList::MatchLocalTimes();
        return MVRaceList::localTimes ? MVRaceList::localTimes->localTimes.size() : 0;
    };
    MVManagers::MyPlayer()->player_id.clear();
    MVRaceList::AddLocalTime("race", "car", 31); // by a game that did not tell them apart
    EXPECT_EQ(play("Anna", "race"), 1u);
    EXPECT_EQ(play("Otto", "other race"), 0u);
    MVRaceList::AddLocalTime("other race", "truck", 40);
    EXPECT_EQ(play("Anna", "race"), 1u);
    EXPECT_EQ(play("Otto", "other race"), 1u);
}

TEST_F(RaceRecordTest, DamagedBestTimesAreNone) {
    MVRaceList::AddLocalTime("race", "car", 31.2f);
    std::string whole = *Files::ReadBytes("localTimes.dat");
    EXPECT_EQ(whole.size(), 4u + 4 + 4 + 4 + 4 + 3 + 4);
    for (auto& bytes :
         {whole.substr(0, whole.size() - 1), whole + "x", "\xff\xff\xff\x7f" + whole.substr(4)}) {
        Files::Write("localTimes.dat", bytes);
        MVRaceList::LoadLocaltimes();
        EXPECT_FALSE(MVRaceList::localTimes);
    }
    MVRaceList::AddLocalTime("race", "car", 40);
    EXPECT_EQ(MVRaceList::localTimes->localTimes[0].raceTimes[0].raceTime, 40);
}
