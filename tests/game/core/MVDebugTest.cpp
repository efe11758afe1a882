#include "game/core/MVDebug.h"
#include "engine/core/threads/Background.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/player/GSPlayer.h"
#include "tests/game/GameTest.h"
#include <algorithm>

class MVDebugTest : public GameTest {
protected:
    std::vector<MVDebug::DebugString>& entries = MVDebug::instance->debugStringsCollection.debugStrings;
};

TEST_F(MVDebugTest, KeepsTheNewestThousandEntries) {
    MVDebug::Log("first");
    for (int i = 0; i < 999; ++i) MVDebug::Log("next");
    EXPECT_EQ(entries.size(), 1000u);
    EXPECT_EQ(entries[0].text, "first");
    MVDebug::Log("last");
    MVDebug::Log("an answer", MVLogType::GAMESPARKSRESPONSE);
    EXPECT_EQ(entries.size(), 1000u);
    EXPECT_EQ(entries[0].text, "next");
    EXPECT_EQ(entries.back().text, "last");
}

TEST_F(MVDebugTest, CatchesWhatTheEngineReports) {
    ExpectError("test: broken");
    entries.clear();
    Log::Print("echo");
    Log::Warning("careful");
    Log::Report(Error("broken"), "test");
    Background::Run([] {
        MVDebug::DelayedLog("from afar", MVLogType::CAR);
        return std::optional(0);
    });
    Frames(3);
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[0].type, MVLogType::LOG);
    EXPECT_EQ(entries[1].type, MVLogType::ERROR);
    EXPECT_TRUE(entries[1].isError && !entries[1].stack.empty());
    EXPECT_EQ(entries[2].text, "from afar");
    Log::Plain("plain");
    EXPECT_EQ(entries.back().text, "plain");
    EXPECT_FALSE(entries.back().isError);
}

TEST_F(MVDebugTest, WritesLinesAndUploads) {
    entries = {{"one", 621355968000000000 + 3723 * TimeSpan::Second, MVLogType::CAR, "where", false},
               {"two", {}, MVLogType::ERROR, "where", true},
               {"trace", {}, MVLogType::GSTRACE, "", false}};
    EXPECT_EQ(entries[0].ToString(), "01:02:03 CAR: one");
    EXPECT_EQ(entries[1].ToStringRichText(), "<color=red><b>NO TIME ERROR</b>: two\n<i>where</i></color>");
    EXPECT_EQ(MVDebug::instance->LogStrings(MVDebug::defaultLog),
              "NO TIME ERROR: two\nwhere\n01:02:03 CAR: one\n");
    EXPECT_EQ(MVDebug::LogStringsToJSON(1),
              R"({"log":[{"text":"two","ts_utc":null,"type":1,"stack":"where","isError":true}]})");
}

TEST_F(MVDebugTest, IsSavedEveryTenSecondsAtMost) {
    auto stored = [] {
        return IOHelpers::ReadJsonObjectByPrefSetting<MVDebug::DebugStringCollection>("mvdebug_filename")
            ->debugStrings.back()
            .text;
    };
    Pass(11);
    MVDebug::Log("soon");
    MVDebug::Log("late");
    Frames(2); // it is written on another thread
    EXPECT_EQ(stored(), "soon");
    Pass(11);
    MVDebug::Log("last");
    Frames(2);
    EXPECT_EQ(stored(), "last");
}

TEST_F(MVDebugTest, IsUploadedOnceADayWhenAsked) {
    auto uploads = [&] {
        return std::ranges::count(entries, "Upload player log now.", &MVDebug::DebugString::text);
    };
    auto player = Make<GSPlayer>();
    player->player_debug.should_upload_log = true;
    MVManagers::instance->mvGameSparksHandler->myPlayer = player;
    Frames(10);
    EXPECT_EQ(uploads(), 1);
    Clock::UseVirtualTime(1800000000000 + 25 * 3600000);
    Frames(10);
    EXPECT_EQ(uploads(), 2);
}
