#include "game/race/ghost/GhostChoice.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include <gtest/gtest.h>

// Entrants with times of 20, 21, ... seconds, all with recordings.
class GhostChoiceTest : public testing::Test {
protected:
    GhostChoiceTest() {
        for (int i = 0; i < 5; ++i) {
            auto entrant = Make<MVRace::Participant>();
            entrant->player_id = std::string(1, char('a' + i));
            entrant->time = 20 + float(i);
            entrant->ghost_upload_id = "upload";
            race.participants.push_back(entrant);
        }
        choice.pressPercentThreshold = 0.3f;
    }
    MVRace::Participant& Entrant(int index) { return *race.participants[size_t(index)]; }
    std::string Chosen(const std::string& player) {
        choice.playerID = player;
        auto ghost = choice.Choose(race);
        return ghost ? ghost->player_id : "none";
    }

    MVRace race;
    GhostChoice choice;
};

TEST_F(GhostChoiceTest, TheNextOneAheadIsRacedAgainst) {
    EXPECT_EQ(Chosen("d"), "c");
    EXPECT_EQ(Chosen("a"), "a");
    EXPECT_EQ(Chosen("stranger"), "e");
    race.participants.clear();
    EXPECT_EQ(Chosen("d"), "none");
}

TEST_F(GhostChoiceTest, WhoDidNotRaceProperlyIsPassedOver) {
    Entrant(2).disqualified = true;
    Entrant(1).press_percent = 0.3f;
    EXPECT_EQ(Chosen("d"), "a");
    Entrant(0).press_percent = 0.1f;
    EXPECT_EQ(Chosen("d"), "c");
    Entrant(2).ghost_upload_id = "";
    EXPECT_EQ(Chosen("d"), "none");
    Entrant(2).fake = true;
    EXPECT_EQ(Chosen("d"), "c");
}

TEST_F(GhostChoiceTest, AFriendWhoIsAlmostAsFastComesFirst) {
    Entrant(1).is_fb_friend = true;
    Entrant(1).time = 21.2f;
    choice.isConnectedToFacebook = true;
    EXPECT_EQ(Chosen("d"), "b");
    Entrant(1).time = 20.8f;
    EXPECT_EQ(Chosen("d"), "c");
    Entrant(1).time = 21.2f;
    choice.isConnectedToFacebook = false;
    EXPECT_EQ(Chosen("d"), "c");
}

TEST_F(GhostChoiceTest, ARecordingEndsAtTheListedTime) {
    Replay replay;
    replay.endTime = 60;
    MVRace::Participant fake, real;
    fake.fake = true;
    auto scale = [&](MVRace::Participant& entrant) {
        return DizivUzerReplay::GetGhostTimeScale(&entrant, replay);
    };
    for (auto [time, expected] : {std::pair(66.0f, 60 / 66.0f), {0.0f, 1.0f}, {-1.0f, 1.0f}}) {
        fake.time = time;
        EXPECT_FLOAT_EQ(scale(fake), expected);
    }
    EXPECT_EQ(scale(real), 1);
    real.timeMultiplier = 0;
    EXPECT_EQ(scale(real), 1);
    real.timeMultiplier = 1.2f;
    EXPECT_EQ(scale(real), 1.2f);
}

TEST_F(GhostChoiceTest, BuiltInGhostsAreNamedAfterTheRace) {
    struct {
        int laps;
        bool reversed;
        std::string special, expected;
    } cases[] = {{3, true, "flash", "city0_3R.json"},
                 {3, false, "monster", "city0_3monster.json"},
                 {1, false, "", "city0_1.json"}};
    for (auto& [laps, reversed, special, expected] : cases) {
        auto present = Make<MVRace>();
        present->track_key = "city0";
        present->laps = laps;
        present->reversed = reversed;
        present->special = special;
        DizivUzerController::currentRace = present;
        EXPECT_EQ(DizivUzerReplay::GenerateGhostName(), expected);
    }
    DizivUzerController::ResetDizivuzerTracks();
}
