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

TEST_F(StoreTest, TimeNeverGoesBack) {
    for (int hours : {2, 20000}) {
        Start();
        Hours(hours); // by which the device's clock was ahead
        backend = nullptr;
        backend = std::make_unique<BackendStandIn>(folder, content);
        EXPECT_NEAR(double(backend->world.clockOffset), double(offset), 300000) << hours;
        for (const Json& entry : RaceBook::Entries(backend->world).Items())
            if (Flag(entry, "isTold"))
                EXPECT_LE(Whole(entry["race"], "start_time"), backend->world.Now()) << hours;
    }
    Start();
    int64_t before = backend->world.Now();
    Clock::UseVirtualTime(Clock::UtcEpoch() - 2 * Hour);
    Details();
    EXPECT_NEAR(double(backend->world.Now()), double(before), 60000) << "the device's clock was set back";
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
