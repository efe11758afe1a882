#include "game/core/storage/IOHelpers.h"
#include "game/core/storage/LostAnswer.h"
#include "tests/EngineTest.h"

struct Fruit {
    int Version = 0;
    std::string name;

    FIELDS(Version, name)
};

class IOHelpersTest : public EngineTest {};

// Made with: openssl enc -aes-128-cbc -K (first 16 bytes of the pass phrase) -iv 0 -a -A
static const char* const ByStockTool = "I61a7Q8HOcu8C/SN50G882e8Gc6f4HG/TTzB1iH+nkk=";
static const char* const Plain = "{\"Version\":3,\"name\":\"Blåbær\"}";

TEST_F(IOHelpersTest, EncryptsFilesAsStockToolsDo) {
    ASSERT_TRUE(Files::Write("fruit.dat", ByStockTool));
    EXPECT_EQ(IOHelpers::ReadEncryptedTextFile("fruit.dat"), Plain);
    EXPECT_EQ(IOHelpers::ReadJsonObject<Fruit>("fruit.dat")->name, "Blåbær");
    ASSERT_TRUE(IOHelpers::WriteEncryptedTextFile("copy.dat", Plain));
    EXPECT_EQ(Files::ReadText("copy.dat"), ByStockTool);
}

TEST_F(IOHelpersTest, UnreadableFilesCountAsMissing) {
    std::string text = ByStockTool;
    for (auto& content :
         {std::string(), text.substr(4), std::string("not Base64!"), "AAAA" + text.substr(4)}) {
        Files::Write("fruit.dat", content);
        EXPECT_FALSE(IOHelpers::ReadJsonObject<Fruit>("fruit.dat")) << content;
    }
    EXPECT_FALSE(IOHelpers::ReadEncryptedTextFile("nowhere.dat"));
    EXPECT_FALSE(IOHelpers::ReadJsonObjectByPrefSetting<Fruit>("never_set"));
}

TEST_F(IOHelpersTest, APreferenceNamesNoFileThatWasRefused) {
    ASSERT_TRUE(IOHelpers::WriteTextFileByPrefSetting("fruit", "first.dat", Plain));
    EXPECT_FALSE(IOHelpers::WriteTextFileByPrefSetting("fruit", "second.dat", ""));
    EXPECT_FALSE(Files::Exists("second.dat"));
    EXPECT_FALSE(IOHelpers::WriteTextFileByPrefSetting("fruit", "../outside.dat", Plain));
    EXPECT_EQ(IOHelpers::ReadJsonObjectByPrefSetting<Fruit>("fruit")->Version, 3);
}

TEST_F(IOHelpersTest, DeletesOldFilesThatMatch) {
    for (const char* name : {"old/a.png", "old/keep.txt", "old/deep/b.png"}) Files::Write(name, "x");
    Clock::UseVirtualTime(1800000000000 + 119 * 3600000);
    Files::Write("old/new.png", "x");
    IOHelpers::DeleteFilesOlderThanHours("old", "*.png", Files::Depth::Top, 119);
    EXPECT_TRUE(Files::Exists("old/a.png"));
    Clock::UseVirtualTime(1800000000000 + 121 * 3600000);
    IOHelpers::DeleteFilesOlderThanHours("old", "*.png", Files::Depth::Top, 120);
    EXPECT_EQ(Files::List("old", "*", Files::Depth::Nested),
              (std::vector<std::string>{"old/deep/b.png", "old/keep.txt", "old/new.png"}));
    Files::DeleteFolder("old");
}

TEST_F(IOHelpersTest, EachEnvironmentHasItsFileNames) {
    EXPECT_EQ(IOHelpers::GetEnvironmentSpecificFilename("unicars.dat"), "unicars_live.dat");
    Folders::SetEnvironment("preview");
    EXPECT_EQ(IOHelpers::GetEnvironmentSpecificFilename("unicars.dat"), "unicars_preview.dat");
    Folders::SetEnvironment("live");
}

TEST_F(IOHelpersTest, ADiskThatTakesNothingIsToldOfInPlaceOfTheConnection) {
    EXPECT_STREQ(LostAnswer::Explain().reason, "not_connected_message");
    EXPECT_TRUE(Files::List("", "*", Files::Depth::Top, Folders::Home()).empty()) << "it leaves nothing";
    std::filesystem::create_directory(Folders::Home() / "room_trial"); // in the way of what it writes
    EXPECT_STREQ(LostAnswer::Explain().reason, "cannot_save_message");
}
