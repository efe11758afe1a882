#include "engine/files/Preferences.h"
#include "engine/files/Files.h"
#include "engine/files/secrets/Credentials.h"
#include "tests/EngineTest.h"

// Drops what is in memory, as a new start would.
static void Restart() {
    Preferences::Save();
    Folders::SetEnvironment("preview");
    Preferences::Has("");
    Folders::SetEnvironment("live");
}

TEST(Preferences, KeepTypedValuesAcrossRuns) {
    Preferences::SetInt("int", -5);
    Preferences::SetFloat("float", 3);
    Preferences::SetText("text", "å\"\n");
    EXPECT_EQ(Preferences::GetInt("int"), -5);
    EXPECT_FALSE(Files::Exists("preferences.json", Folders::Root()));
    Restart();
    EXPECT_EQ(Preferences::GetInt("int"), -5);
    EXPECT_EQ(Preferences::GetFloat("float"), 3);
    EXPECT_EQ(Preferences::GetText("text"), "å\"\n");

    EXPECT_EQ(Preferences::GetInt("float", 7), 7);
    EXPECT_EQ(Preferences::GetFloat("int", 7), 7);
    EXPECT_EQ(Preferences::GetText("int", "seven"), "seven");
    EXPECT_EQ(Preferences::GetInt("missing", 7), 7);

    Preferences::Delete("int");
    Restart();
    EXPECT_FALSE(Preferences::Has("int"));
    EXPECT_TRUE(Preferences::Has("text"));
}

TEST(Preferences, EachEnvironmentHasItsOwn) {
    Preferences::SetText("place", "live");
    Folders::SetEnvironment("preview");
    EXPECT_FALSE(Preferences::Has("place"));
    Preferences::SetText("place", "preview");
    Folders::SetEnvironment("live");
    EXPECT_EQ(Preferences::GetText("place"), "live");
}

TEST(Preferences, AnUnreadableFileStartsAnew) {
    Restart();
    Folders::SetEnvironment("broken");
    Files::Write("preferences.json", "{\"a\":", Folders::Root());
    EXPECT_FALSE(Preferences::Has("a"));
    Folders::SetEnvironment("live");
}

class PreferencesOverTime : public EngineTest {};

TEST_F(PreferencesOverTime, AreWrittenOnceThatIsPossible) {
    Preferences::SetInt("int", 1);
    const auto place = Folders::Root() / "preferences.json";
    std::filesystem::create_directories(place / "in the way");
    Frames(2);
    std::filesystem::remove_all(place);
    Pass(5);
    EXPECT_FALSE(std::filesystem::exists(place)) << "it waits a while";
    Pass(6);
    EXPECT_TRUE(std::filesystem::is_regular_file(place));

    std::filesystem::remove(place);
    std::filesystem::create_directories(place / "in the way");
    Preferences::SetInt("int", 2);
    Frames(2);
    std::filesystem::remove_all(place);
    Loop::Quit();
    EXPECT_TRUE(std::filesystem::is_regular_file(place)) << "there is no later";
}

TEST(Credentials, AreKeptAndRemoved) {
    EXPECT_EQ(Credentials::Get("name"), "");
    EXPECT_TRUE(Credentials::Set("name", "driver"));
    EXPECT_TRUE(Credentials::Set("password", "secret"));
    EXPECT_EQ(Credentials::Get("name"), "driver");
    EXPECT_TRUE(Credentials::Set("name", ""));
    EXPECT_EQ(Credentials::Get("name"), "");
    EXPECT_EQ(Files::ReadText("credentials.json", Folders::Root()), "{\"password\":\"secret\"}");
}
