#include "services/StandIns.h"
#include "engine/core/Device.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Folders.h"
#include "engine/files/secrets/Credentials.h"
#include "engine/net/Http.h"
#include "services/Services.h"
#include "services/Switches.h"
#include "tests/EngineTest.h"

namespace {

class StandInsTest : public EngineTest {
protected:
    StandInsTest() {
        Services::Backend().Connect();
        Frames(2);
    }
    ~StandInsTest() override {
        standIns = nullptr;
        std::filesystem::remove_all(Folders::Home() / "backend");
        for (const char* key : {"backendSession", "socialLoginToken", "gamesServiceUser"})
            Credentials::Remove(key);
    }

    Json Ask(const std::string& type, const Json& data = Json::MakeObject()) {
        BackendRequest request(type);
        request.data = data;
        std::optional<Json> answer;
        Services::Backend().Send(request, [&](const BackendAnswer& received) { answer = received.Data(); });
        while (!answer) Frames(1);
        return *answer;
    }
    std::string Outcome(const Task<std::string>& task) {
        while (!task.IsDone()) Frames(1);
        return task.HasValue() ? task.Value() : task.Problem();
    }
    void SignUp() {
        Ask("DeviceAuthenticationRequest", {{"displayName", "Robin"}});
        Ask("LogEventRequest", {{"eventKey", "skip_onboarding"}});
    }

    std::unique_ptr<StandIns> standIns = std::make_unique<StandIns>();
};

TEST_F(StandInsTest, TheSettingsLeadToTheWebServices) {
    SignUp();
    Json settings = Ask("LogEventRequest", {{"eventKey", "get_settings"}})["scriptData"];
    const Json& environments = std::as_const(settings)["settings"]["backend"]["environments"];
    ASSERT_EQ(environments.Size(), 2u);
    for (const Json& environment : environments.Items()) {
        std::string languages =
            Http::Join(TextOf(environment, "cdn_url"), "localization/da_localization.json");
        EXPECT_TRUE(Json::Parse(Outcome(Http::GetText(languages))));
    }
}

TEST_F(StandInsTest, ARecordedRunCanBeFetched) {
    SignUp();
    Json cars = Ask("LogEventRequest", {{"eventKey", "get_cars"}})["scriptData"]["data"];
    Json answer = Ask("LogEventRequest", {{"eventKey", "racelist_participate_in_race"},
                                          {"race_id", "race_city_sprint_1"},
                                          {"car_id", IdOf(cars.Items().at(0))},
                                          {"time", 20.5},
                                          {"press_percent", 1.0},
                                          {"obstacle_hits", "[]"},
                                          {"top_speed_reached", 100}});
    BinaryWriter ghost;
    for (int field = 0; field < 12; ++field) ghost.Put(int32_t(0)); // a recording without a single point
    Outcome(Http::PostForm(TextOf(answer["scriptData"], "ghost_url"),
                           {"file", "NORMAL_race_city_sprint_1.dat", "data", ghost.Bytes()}));
    Frames(2);
    Json race = Ask("LogEventRequest", {{"eventKey", "racelist_get"}})["scriptData"]["data"].Items().at(0);
    std::string upload = TextOf(race["participants"].Items().at(0), "ghost_upload_id");
    EXPECT_EQ(Outcome(Http::GetBytes(TextOf(Ask("GetUploadedRequest", {{"uploadId", upload}}), "url"))),
              ghost.Bytes());
    EXPECT_TRUE(Ask("GetUploadedRequest", {{"uploadId", "../credentials"}}).Has("error"));
}

TEST_F(StandInsTest, NoSecretReachesTheLog) {
    std::string log;
    Entity ear; // hears as long as it lives
    Log::OnMessage().Add(&ear, [&](const Log::Message& message) { log += message.text + "\n"; });
    Services::Backend().tracesMessages = true;
    SignUp();
    std::string token;
    Services::SocialLogin().LogIn({},
                                  [&](auto&, auto&) { token = Services::SocialLogin().CachedToken()->text; });
    Frames(2);
    EXPECT_FALSE(Ask("FacebookConnectRequest", {{"accessToken", token}}).Has("error"));
    Ask("ChangeUserDetailsRequest", {{"newPassword", "KSTW-secret"}});
    Ask("AccountDetailsRequest");
    Ask("LogEventRequest", {{"eventKey", "get_settings"}});
    std::string code = Switches::Run("recovery");
    BackendRequest recovery("RegistrationRequest");
    recovery.scriptData = {{"action", "player_recovery"}, {"recoveryKey", code}};
    Services::Backend().Send(recovery);
    Frames(5);
    EXPECT_NE(log.find("AccountDetailsRequest"), std::string::npos);
    for (const std::string& secret : {token, std::string("KSTW-secret"), code, standIns->web.ApiKey()})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

TEST_F(StandInsTest, DeveloperCommandsDisturbThem) {
    SignUp();
    std::string heard;
    Services::Backend().onMessage.Add([&](const PushedMessage& message) {
        heard +=
            TextOf(message.data, "key") + "|" + message.title + "|" + TextOf(message.data, "deeplink") + " ";
    });
    Switches::Run("push race_opened \"New race!\" Go race/race_flash_4");
    Frames(2);
    EXPECT_EQ(heard, "race_opened|New race!|race/race_flash_4 ");

    Switches::Run("refuse GarageIsFull");
    EXPECT_EQ(Ask("AccountDetailsRequest")["error"].ToText(), R"({"GarageIsFull":true})");
    Switches::Run("ban on cheating");
    EXPECT_TRUE(Flag(Ask("AccountDetailsRequest")["scriptData"]["player_ban"], "is_banned"));
    Switches::Run("ban off");
    Switches::Run("version kill \"Too old\"");
    BackendRequest question("RegistrationRequest");
    question.scriptData = {{"action", "check_version"}};
    int64_t lowest = 0;
    Services::Backend().Send(question, [&](const BackendAnswer& answer) {
        lowest = Whole(answer.Errors()["version"], "lowest_version_android");
    });
    Frames(2);
    EXPECT_GT(lowest, 1000);

    Switches::Run("debug on");
    Json races = Ask("LogEventRequest", {{"eventKey", "racelist_get"}})["scriptData"]["data"];
    EXPECT_TRUE(Flag(races.Items().at(0), "is_closed"));

    Switches::Run("offline");
    EXPECT_EQ(Device::Reachability(), Device::Network::None);
    EXPECT_EQ(Ask("AccountDetailsRequest")["error"].ToText(), R"({"error":"timeout"})");
    Switches::Run("online");
    Services::Backend().Connect();
    Frames(2);
    EXPECT_FALSE(Ask("AccountDetailsRequest").Has("error"));

    for (const char* wrong :
         {"", "fly", "throttle", "throttle many", "web Files dancing", "web Nowhere well", "video X"})
        EXPECT_THROW(Switches::Run(wrong), Error) << wrong;
}

}
