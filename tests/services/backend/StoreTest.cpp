#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/files/HomeLock.h"
#include "services/backend/rules/racing/RaceBook.h"
#include "tests/services/backend/BackendTest.h"

class StoreTest : public BackendTest {
protected:
    StoreTest() {
        Ask("DeviceAuthenticationRequest", {{"displayName", "Robin"}});
        playerId = backend->UserId();
    }

    std::string Name() { return Account()["displayName"].Text().value_or(""); }
    Json Rename(const char* name) {
        backend->Change([=](Call& call) { call.player["displayName"] = name; });
        return Details();
    }

    std::map<std::string, std::string> AllFiles() const {
        std::map<std::string, std::string> files;
        for (auto& name : Files::List("", "*", Files::Depth::Top, folder))
            files[name] = *Files::ReadBytes(name, folder);
        return files;
    }
    void Damage(const std::string& name, const std::string& way) const {
        std::string bytes = *Files::ReadBytes(name, folder);
        if (way == "emptied") bytes.clear();
        if (way == "halved") bytes.resize(bytes.size() / 2);
        if (way == "garbled") bytes.replace(0, 4, "junk");
        if (way == "misspelt")
            for (size_t at; (at = bytes.find("Robin")) != std::string::npos;) bytes[at] = 'B';
        way == "removed" ? Files::Delete(name, folder) : Files::Write(name, bytes, folder);
    }
    std::string WhyItDeclines() {
        try {
            Start();
            return "";
        } catch (const Error& error) {
            return error.what();
        }
    }

    std::string playerId;
    const std::vector<std::string> ways{"emptied", "halved", "garbled", "misspelt", "removed"};
};

TEST_F(StoreTest, EitherFileMayBeLostAndADamagedStoreIsKept) {
    for (std::string file : {"store.sqlite", "spare.sqlite"})
        for (auto& way : ways) {
            backend = nullptr;
            Damage(file, way);
            Start();
            EXPECT_EQ(Name(), "Robin") << file << " " << way;
        }
    EXPECT_EQ(Files::List("", "damaged-*", Files::Depth::Top, folder).size(), 4u);
}

TEST_F(StoreTest, AfterASuddenEndTheSpareHoldsWhatWasPlayed) {
    Pass(10);
    Rename("Roberta");
    std::string spare = *Files::ReadBytes("spare.sqlite", folder);
    backend = nullptr;
    Files::Write("spare.sqlite", spare, folder);
    Damage("store.sqlite", "emptied");
    Start();
    EXPECT_EQ(Name(), "Roberta");
}

TEST_F(StoreTest, WithoutEitherItDeclinesAndTouchesNothing) {
    backend = nullptr;
    const auto sound = AllFiles();
    for (auto& way : ways) {
        for (auto& [name, bytes] : sound) {
            Files::Write(name, bytes, folder);
            Damage(name, way);
        }
        const auto before = AllFiles();
        EXPECT_NE(WhyItDeclines().find("store.sqlite"), std::string::npos) << way;
        EXPECT_TRUE(AllFiles() == before) << way;
    }
}

TEST_F(StoreTest, WhatIsNotOnTheDiskIsNeverConfirmed) {
    std::filesystem::create_directory(folder / "store.sqlite-journal"); // in the way of every write
    EXPECT_EQ(Rename("Roberta")["error"]["error"], Json("timeout"));
    EXPECT_TRUE(Details().Has("error")) << "nor is it told";

    std::optional<Json> answer;
    backend->Send(BackendRequest("AccountDetailsRequest"), [&](auto& told) { answer = told.Data(); });
    Pass(1.5);
    EXPECT_FALSE(answer);
    std::filesystem::remove(folder / "store.sqlite-journal");
    Pass(1.5);
    EXPECT_EQ(answer.value_or(Json())["displayName"], Json("Roberta"));
    Restart();
    EXPECT_EQ(Name(), "Roberta");
}

TEST_F(StoreTest, TheDocumentsOfAnOlderFolderAreTakenOverOnce) {
    const std::string file = "player-" + playerId + ".json", text = Account().ToText();
    backend = nullptr;
    std::filesystem::remove_all(folder);
    Files::Write(file, text.substr(0, text.size() - 1), folder);
    EXPECT_NE(WhyItDeclines().find(file), std::string::npos);
    EXPECT_EQ(AllFiles().size(), 1u);

    Files::Write(file, text, folder);
    Start();
    EXPECT_EQ(Name(), "Robin");
    Rename("Roberta");
    Files::Write(file, text, folder); // as after a kill before it was removed
    Restart();
    EXPECT_EQ(Name(), "Roberta");
    EXPECT_FALSE(Files::Exists(file, folder));
}

TEST_F(StoreTest, ADeviceThatLosesItsIdKeepsItsAccount) {
    auto findAccount = [this] {
        backend->Reset();
        return Ask("DeviceAuthenticationRequest")["userId"];
    };
    Files::Write("device", "junk", Folders::Home());
    EXPECT_EQ(findAccount(), Json(playerId));
    for (const char* name : {"device", "device.spare"}) Files::Delete(name, Folders::Home());
    Restart();
    EXPECT_EQ(findAccount(), Json(playerId));
}

TEST_F(StoreTest, TimeGoesOnWhateverTheDevicesClockShows) {
    struct Look {
        int hour, error; // the true time, and how far the device's clock is ahead of it
    };
    struct Case {
        const char* name;
        std::vector<Look> looks;
        // Hours of the backend's time since the look before, and its lead over the true one.
        int passed, ahead;
    };
    constexpr int Month = 720, Decades = 400000;
    const Case cases[] = {
        {"right", {{0, 0}, {50, 0}}, 50, 0},
        {"once a month ahead", {{0, 0}, {1, Month}, {2, 0}, {6, 0}}, 4, Month - 1},
        {"once two hours ahead", {{0, 0}, {1, 2}, {2, 0}, {6, 0}}, 4, 1},
        {"twice ahead", {{0, Month}, {1, 0}, {2, Month}, {3, 0}, {7, 0}}, 4, Month - 1},
        {"ahead, then left alone for days", {{0, Month}, {1, 0}, {101, 0}}, 24, Month + 24 - 101},
        {"ahead, then left alone for longer", {{0, Month}, {1, 0}, {1000, 0}}, 1000 - Month, 0},
        {"set back an hour", {{0, 0}, {5, -1}, {9, -1}}, 4, -1},
        {"set back before the last look", {{0, 0}, {1, -2}, {5, -2}}, 4, -1},
        {"once without a battery", {{0, 0}, {1, -Decades}, {2, 0}, {6, 0}}, 4, 0},
    };
    const int64_t start = Clock::UtcEpoch();
    for (bool isClosedBetween : {true, false})
        for (const Case& row : cases) {
            SCOPED_TRACE(std::string(row.name) + (isClosedBetween ? ", closed" : ", running"));
            Begin();
            Ask("DeviceAuthenticationRequest", {{"displayName", "Robin"}});
            constexpr double Slack = 10 * Minute; // the last one to be noted may be some ago
            int64_t now = 0, before = 0;
            for (const Look& look : row.looks) {
                Clock::UseVirtualTime(start + (look.hour + look.error) * Hour);
                if (isClosedBetween) Open();
                Connect();
                Details();
                before = std::exchange(now, backend->world.Now());
                EXPECT_GE(double(now), double(before) - Slack);
                for (const Json& entry : RaceBook::Entries(backend->world).Items())
                    if (Flag(entry, "isTold")) EXPECT_LE(Whole(entry["race"], "start_time"), now);
            }
            EXPECT_NEAR(double(now - before), double(row.passed * Hour), Slack);
            EXPECT_NEAR(double(now - start), double((row.looks.back().hour + row.ahead) * Hour), Slack);
        }
}

TEST(HomeLock, KeepsASecondCopyOffAndNeedsAFolderThatTakesWrites) {
    {
        HomeLock first;
        EXPECT_THROW(HomeLock second, Error);
    }
    Files::Write("letter", "Dear", Folders::Home());
    std::filesystem::create_symlink("letter", Folders::Home() / ".trial");
    EXPECT_NO_THROW(HomeLock next);
    EXPECT_EQ(Files::ReadText("letter", Folders::Home()), "Dear");
    Folders::SetHome("/proc");
    EXPECT_THROW(HomeLock readOnly, Error);
}
