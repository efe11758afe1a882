#include "tests/game/backend/RichPlayerTest.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include <algorithm>
#include <set>

class SecrecyTest : public RichPlayerTest {
protected:
    SecrecyTest() {
        Log::OnMessage().Add(&listener, [this](const Log::Message& message) { said += message.text + "\n"; });
        MVDebug::currentLogs = 0xFFFF;
        services.backend.isPreview = services.backend.tracesMessages = true;
        services.backend.onAnswer = [this](const BackendRequest& request, Json& answer) {
            for (const Json& part : {request.data, request.scriptData, answer}) Collect(part);
        };
    }
    ~SecrecyTest() override { MVDebug::currentLogs = MVDebug::defaultLog; }

    void Collect(const Json& json) {
        for (const Json& item : json.Items()) Collect(item);
        for (auto& [key, value] : json.Members()) {
            if (std::string text = value.Text().value_or(""); !text.empty() && kinds.contains(key))
                secrets.emplace(key, text);
            Collect(value);
        }
    }

    // But for the two places that are made for secrets, which nobody else may read.
    static std::string AllFiles() {
        using std::filesystem::perms;
        std::string all;
        for (auto& file : std::filesystem::recursive_directory_iterator(Folders::Home())) {
            if (!file.is_regular_file()) continue;
            if (file.path().filename() == "credentials.json" ||
                file.path().parent_path().filename() == "backend")
                EXPECT_EQ(file.status().permissions() & (perms::group_all | perms::others_all), perms::none);
            else
                all += Files::ReadBytes(file.path().filename(), file.path().parent_path()).value();
        }
        return all;
    }

    const std::set<std::string> kinds{"password",    "private_password", "newPassword", "accessToken", "code",
                                      "recoveryKey", "pushId",           "apiKey",      "ghost_url"};
    std::set<std::pair<std::string, std::string>> secrets; // all that went to and fro, by kind
    std::string said;
    Entity listener;
};

TEST_F(SecrecyTest, NoSecretOfARunReachesLogConsoleOrFiles) {
    SignIn();
    services.games.SignIn(true, {});
    Wait(1);
    Backend().signIn->FacebookConnect_bttn({}, {});
    Backend().signIn->ConnectGooglePlay(false, true, true, {}, {});
    Backend().account->SetRandomPassword([] { Backend().playerLoad->UpdatePlayerDetails(); }, {});
    ASSERT_TRUE(Wait([] { return !Player().private_password.empty(); }, 5));
    std::string password = Player().private_password;
    Backend().account->CheckRecoveryKey(Switches::Run("recovery"), {}, {});
    Backend().signIn->SigninUserPass(Player().userName, password, {}, {});
    Wait(1);
    Switches::Run("refuse password " + password);
    Backend().playerLoad->UpdatePlayerDetails();
    Wait(1);
    Prepare();
    std::ranges::find(actions, std::string("end a race"), &Action::name)->start([] {}, [] {});
    Backend().UploadPlayerLog();
    Wait(12);

    std::string kept = MVDebug::LogStringsToJSON(0xFFFF) + AllFiles();
    EXPECT_NE(said.find("Backend request GooglePlayConnectRequest"), std::string::npos);
    std::set<std::string> kindsSeen;
    for (auto& [kind, secret] : secrets) {
        kindsSeen.insert(kind);
        EXPECT_EQ(said.find(secret), std::string::npos) << kind;
        EXPECT_EQ(kept.find(secret), std::string::npos) << kind;
    }
    EXPECT_EQ(kindsSeen, kinds);
}
