#include "engine/core/text/Culture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/actions/GhostRequests.h"
#include "game/data/BackendSettings.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/DivisionChangeVisuals.h"
#include "game/race_org/divisions/DivisionPoints.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/race_org/ladder/MVRaceGroups.h"
#include "game/race_org/ladder/RaceGroupFriend.h"
#include "game/race_org/ladder/RaceGroupVisuals.h"
#include "game/social/friends/MVSocial.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/visuals/cars/Car3DModel.h"
#include "services/backend/GhostFile.h"
#include "tests/game/race_org/RacesTest.h"
#include <algorithm>

class DivisionsTest : public RacesTest {
protected:
    static void SetLadder(const std::vector<int>& points) {
        auto& ladder = Backend().backendSettingsForGameSparks->Divisions;
        ladder.NumberOfDivisions = int(points.size());
        ladder.Divisions.clear();
        for (int needed : points) ladder.Divisions.push_back({int(ladder.Divisions.size()), needed});
    }
    void OpenLadder() {
        MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVRacegroups);
        Pass(3);
    }
    template <class T> static std::vector<T*> AllIn(const char* name) {
        return Object::FindAnywhere(name)->GetAllInChildren<T>();
    }

    // As after a collected prize: the backend knows of it, and the list is yet to show it.
    void Collect(float start, float add) {
        int rank = RaceHelpers::GetRankByPoints(start);
        Player().race_performance->score_rank = rank;
        Player().race_performance->p_score = start + add;
        StandIns::Running().backend.Change([&](Call& call) { call.player["divisionPoints"] = start + add; });
        List().AddToDivisionAdd({rank, RaceHelpers::GetRankByPoints(start + add), start, add});
    }
    static DivisionPoints& Points() { return *List().object->GetInChildren<DivisionPoints>(); }
    static DivisionChangeVisuals* Sequence() { return List().object->GetInChildren<DivisionChangeVisuals>(); }
    static float Bar(const char* part) {
        Object* piece = Object::FindAnywhere(part);
        return piece ? piece->GetRect().Size().x / 750 : 0;
    }
    static bool IsFree() {
        return !Points().IsPlaying() && MVSceneloader::instance->sceneLoaderBackBttn->IsActive() &&
               !DivisionChangeVisuals::IsDivisionChangeInProgress();
    }
};

TEST_F(DivisionsTest, PointsGiveRankAndCompletion) {
    const struct {
        std::vector<int> ladder;
        float points;
        int rank;
        float completion;
    } cases[] = {
        {{100, 200, 300}, 99, 0, 0.99f}, {{100, 200, 300}, 100, 1, 0}, {{100, 200, 300}, 250, 1, 0.75f},
        {{100, 200, 300}, 900, 2, 1},    {{100, 0}, 100, 1, 1},        {{}, 50, 0, 0}};
    for (auto& [ladder, points, rank, completion] : cases) {
        SetLadder(ladder);
        EXPECT_EQ(RaceHelpers::GetRankByPoints(points), rank) << points;
        EXPECT_FLOAT_EQ(RaceHelpers::GetRankCompletion(rank, points), completion) << points;
    }
    for (auto [divisions, index] : {std::pair(15u, 12), {5u, 4}, {1u, 0}, {0u, 0}}) {
        SetLadder(std::vector(divisions, 10));
        EXPECT_EQ(RaceGroup::TranslateRaceRank(20), index);
        OpenLadder();
        EXPECT_EQ(AllIn<RaceGroupVisuals>("Ladder").size(), divisions);
        EXPECT_EQ(AllIn<Car3DModel>("Stages").empty(), divisions == 0);
    }
}

TEST_F(DivisionsTest, TheLadderOpensAtThePlayersRowAndFilmsOnlyWhatIsNear) {
    Player().race_performance->score_rank = 6;
    OpenLadder();
    auto filmed = [] {
        std::string stages;
        for (Object* stage : Object::FindAnywhere("Stages")->Children())
            stages += std::to_string(stage->GetAllInChildren<Car3DModel>().size());
        return stages;
    };
    EXPECT_EQ(filmed(), "0000033300000");
    ScrollView& view = *AllIn<ScrollView>("Ladder").at(0);
    for (float position : {1.0f, 0.0f, 1.0f}) { // the cars of a stage may come when it is off again
        view.SetVerticalPosition(position);
        Frames(1);
    }
    Pass(1);
    EXPECT_EQ(filmed(), "0000000000033");
}

TEST_F(DivisionsTest, CloseFriendsStandInThreesAndShowOneNameAtATime) {
    MVSocial::friendList.clear();
    for (float points : {5.0f, 4.7f, 5.1f, 5.2f, 5.05f}) { // a point is 100 high here
        auto player = MVSocial::friendList.emplace_back(Make<FriendPlayer>());
        player->displayName = std::to_string(int(std::round(points * 100)));
        player->race_performance = Make<RacePerformance>();
        player->race_performance->p_score = points;
    }
    MVSocial::friendList.push_back(Make<FriendPlayer>()); // has never raced
    OpenLadder();
    auto markers = AllIn<RaceGroupFriend>("Ladder");
    std::string places;
    for (auto* marker : markers)
        places += FillText("{0}@{1:0} ", marker->object->name,
                           marker->object->Parent()->GetRect().AnchoredPosition().y);
    EXPECT_EQ(places, "505@520 510@520 520@520 470@470 @0 ");
    markers.at(0)->Bttn_ToggleFold();
    markers.at(3)->Bttn_ToggleFold();
    EXPECT_FALSE(markers[0]->IsFolded());
    EXPECT_TRUE(markers[3]->IsFolded());
}

TEST_F(DivisionsTest, OneChangePlaysAtATimeAndASkipEndsItOnce) {
    OpenList();
    Collect(2, 4);
    Collect(6, -2);
    Points().ShowAddDivision();
    Pass(2.3);
    EXPECT_NEAR(Bar("Gain"), 0.3, 0.01);
    Points().Bttn_BreakDivisionAdd();
    Points().Bttn_BreakDivisionAdd();
    Pass(2);
    EXPECT_NEAR(Bar("Reached"), 0.6, 0.01);
    EXPECT_EQ(Bar("Gain"), 0) << "points in flight no longer count";
    EXPECT_TRUE(IsFree());

    Points().ShowAddDivision();
    Pass(3);
    EXPECT_NEAR(Bar("Loss"), 0.2, 0.01);
    Pass(2);
    EXPECT_NEAR(Bar("Reached"), 0.4, 0.01);
}

TEST_F(DivisionsTest, OnlyAPromotionIsCelebratedAndEachChangeLetsThePlayerGoOn) {
    const struct {
        float start, add;
        bool isCelebrated;
        const char* header;
    } cases[] = {{8, 2, true, "2|Copper|"},
                 {11, -2, false, "1|Rust|"},
                 {12, -2, false, "2|Copper|"},
                 {449, 4, true, "13|Legend|"},
                 {519, 4, false, "13|Legend|"}};
    OpenList();
    for (auto& [start, add, isCelebrated, header] : cases) {
        Collect(start, add);
        Points().ShowAddDivision();
        EXPECT_EQ(WaitUntil(Sequence, 6), isCelebrated) << start;
        EXPECT_EQ(DivisionChangeVisuals::IsDivisionChangeInProgress(), isCelebrated) << start;
        Pass(6);
        EXPECT_EQ(TextsOf("RankButton"), header);
        EXPECT_TRUE(IsFree()) << start;
    }
}

TEST_F(DivisionsTest, APromotionCanBeSkippedAndOutlastsALostAnswer) {
    OpenList();
    Collect(8, 4);
    Points().ShowAddDivision();
    ASSERT_TRUE(WaitUntil(Sequence, 6));
    Pass(1);
    Sequence()->Bttn_SkipDivision();
    Pass(0.5);
    Sequence()->Bttn_SkipDivision();
    Pass(0.6);
    EXPECT_FALSE(Sequence());
    Pass(4);
    EXPECT_EQ(TextsOf("RankButton"), "2|Copper|");

    Collect(24, 4);
    StandIns::Running().backend.toLose = 2;
    Points().ShowAddDivision();
    EXPECT_TRUE(WaitUntil(IsFree, 30));
}

TEST_F(DivisionsTest, TheRunOfAMadeUpFriendCanBeDownloaded) {
    auto entrants = ListedRace()->participants;
    auto entrant = std::ranges::find_if(entrants, [](auto& other) { return other->is_fb_friend; });
    ASSERT_NE(entrant, entrants.end());
    float endTime = 0;
    Backend().ghosts->GetDownloadlinkForGhost(
        (*entrant)->ghost_upload_id,
        [&](const std::string& bytes) { endTime = GhostFile::Read(bytes).value().endTime; }, {});
    Pass(2);
    EXPECT_EQ(endTime, (*entrant)->time);
}
