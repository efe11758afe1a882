#include "engine/files/Preferences.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/CdnHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/LanguageFile.h"
#include "tests/game/GameTest.h"

static const char* const Key = "texts_file";

class DownloadTest : public GameTest {
protected:
    DownloadTest() {
        auto environment = Make<GameSparksMetaSettingsBackendEnvironment>();
        environment->name = "prod";
        environment->cdn_url = services.web.Address(WebService::Files);
        MVManagers::Settings()->backend.environments = {environment};
        IOHelpers::WriteTextFileByPrefSetting(Key, "old.dat", R"({"Version": 1})");
    }

    static int DeliveredVersion() {
        return GameVersionHelper::GetVersionHelper().LocalizationVersion(Language::EN);
    }

    // The version that arrived; 0 when none did.
    int Update(int current, int newest) {
        int version = 0;
        CdnHelper::CheckAndDownloadVersionableCdnJsonFile<LanguageFile>(
            current, newest, "localization/", "en_localization.json", Key,
            [&](const Ptr<LanguageFile>& texts) { version = texts->Version; });
        Pass(101);
        return version;
    }
};

TEST_F(DownloadTest, ANewerFileTakesThePlaceOfTheStoredOne) {
    EXPECT_EQ(Update(3, 3), 0);
    EXPECT_EQ(Preferences::GetText(Key), "old.dat");
    EXPECT_EQ(Update(0, 1), DeliveredVersion());
    EXPECT_TRUE(Preferences::GetText(Key).starts_with("mvcache_"));
    EXPECT_FALSE(Files::Exists("old.dat"));
    EXPECT_TRUE(IOHelpers::ReadJsonObjectByPrefSetting<LanguageFile>(Key)->Strings);
}

TEST_F(DownloadTest, AFailedUpdateChangesNothing) {
    const std::pair<WebFault, const char*> faults[] = {
        {{.status = 404}, "Download failed (en_localization.json). StatusCode=NotFound"},
        {{.isBroken = true}, "Json deserialization failed. Expected type: LanguageFile"},
        {{.isSilent = true}, "Download failed (en_localization.json). Exception=cancelled"},
    };
    auto& log = MVDebug::instance->debugStringsCollection.debugStrings;
    for (auto& [fault, line] : faults) {
        services.web.SetFault(WebService::Files, fault);
        log.clear();
        EXPECT_EQ(Update(0, 1), 0) << line;
        EXPECT_TRUE(log.at(0).text.starts_with(line)) << log.at(0).text;
        EXPECT_EQ(IOHelpers::ReadJsonObjectByPrefSetting<LanguageFile>(Key)->Version, 1);
    }
    services.web.SetFault(WebService::Files, {});
    services.SetOffline(true);
    EXPECT_EQ(Update(0, 1), 0);
    services.SetOffline(false);
    EXPECT_EQ(Update(0, 1), DeliveredVersion());
}

TEST_F(DownloadTest, RelativePathsBelongToTheEnvironment) {
    auto& environments = MVManagers::Settings()->backend.environments;
    environments = {Make<GameSparksMetaSettingsBackendEnvironment>(),
                    Make<GameSparksMetaSettingsBackendEnvironment>()};
    environments[0]->name = "dev";
    environments[0]->cdn_url = "http://dev/";
    environments[1]->name = "prod";
    environments[1]->cdn_url = "http://prod";
    EXPECT_EQ(DownloadHelper::PossiblyAddCdnBaseUrl("HTTPS://else/where"), "HTTPS://else/where");
    EXPECT_EQ(DownloadHelper::PossiblyAddCdnBaseUrl("/a/b.json"), "http://prod/a/b.json");
    Preferences::SetInt("liveBackendSettings", 0);
    EXPECT_EQ(DownloadHelper::PossiblyAddCdnBaseUrl("a/b.json"), "http://dev/a/b.json");
    environments.erase(environments.begin());
    EXPECT_EQ(DownloadHelper::PossiblyAddCdnBaseUrl("a/b.json"), "http://prod/a/b.json");
}
